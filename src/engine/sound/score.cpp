/*
 * Turns a recipe's text into notes in seconds and hertz. ReadWords lays the words end to end,
 * counted in beats; Reader takes the chords first, as notes by number look up the chord at their
 * beat, then repeats each layer's words until its end. ReadScore uses one Reader for all layers,
 * and its random sequence runs on from layer to layer, so with loose above 0 their order matters.
 */
#include "engine/sound/score.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "engine/base/random.h"

namespace {
constexpr float kLoud = 1.35f, kSoft = 0.55f;
constexpr float kHeld = 0.9f;  // of its written length: players lift the finger before the next note

struct Word {  // one word of notes or chords
  std::string text;
  float start = 0, beats = 0;
  float strength = 1;
};

struct Chord {
  float start = 0, end = 0;    // beats
  int root = 0;                // semitones above C
  std::array<int, 3> tones{};  // semitones of the third, fifth and seventh above the root
};

// The whole text must be a number above 0. When stof throws, read stays 0 and ends in the same
// error as leftover letters; the negated comparison refuses NaN too.
float ReadNumber(const std::string& text, const std::string& word) {
  std::size_t read = 0;
  float value = 0;
  try {
    value = std::stof(text, &read);
  } catch (const std::exception&) {
  }
  if (read == 0 || read != text.size() || !(value > 0)) throw std::runtime_error("can't read the note " + word);
  return value;
}

std::vector<Word> ReadWords(const std::vector<std::string>& lines) {
  std::vector<Word> words;
  // Both live outside the loops, so a word without a length takes that of the word before, also
  // across lines: in "d4:2 f#4" the f#4 starts at 2 and lasts 2 beats.
  float start = 0, beats = 1;
  for (const std::string& line : lines) {
    std::istringstream stream(line);
    for (std::string text; stream >> text;) {
      if (text == "|") continue;
      Word word{text, start};
      // The sign comes off before the length is looked for: "a4:.5!" becomes "a4:.5", then "a4"
      // with half a beat.
      if (text.back() == '!' || text.back() == '~') {
        word.strength = text.back() == '!' ? kLoud : kSoft;
        word.text.pop_back();
      }
      if (const std::size_t colon = word.text.find(':'); colon != std::string::npos) {
        beats = ReadNumber(word.text.substr(colon + 1), text);
        word.text.resize(colon);
      }
      // AddTones would silently miss an empty tone after a last +, so it is refused here.
      if (word.text.empty() || word.text.back() == '+') throw std::runtime_error("can't read the note " + text);
      word.beats = beats;
      start += beats;
      words.push_back(word);
    }
  }
  return words;
}

// Takes "c", "f#" or "bb" off the front of a name; semitones above C.
int TakeKey(std::string& name) {
  static constexpr int kKeys[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
  // The bit makes capitals small, as chords have them: "Bb" gives 11 - 1 = 10.
  const int letter = name.empty() ? -1 : (name[0] | 0x20) - 'a';
  if (letter < 0 || letter > 6) throw std::runtime_error("can't read the note " + name);
  int key = kKeys[letter];
  std::size_t taken = 1;
  for (; taken < name.size() && (name[taken] == '#' || name[taken] == 'b'); ++taken) key += name[taken] == '#' ? 1 : -1;
  name.erase(0, taken);
  return key;
}

Chord ReadChord(const Word& word) {
  struct Kind {
    const char* name;
    std::array<int, 3> tones;  // a chord without a seventh has its root there
  };
  static constexpr Kind kKinds[] = {{"", {4, 7, 12}},     {"m", {3, 7, 12}},    {"7", {4, 7, 10}},
                                    {"m7", {3, 7, 10}},   {"maj7", {4, 7, 11}}, {"6", {4, 7, 9}},
                                    {"m6", {3, 7, 9}},    {"sus2", {2, 7, 12}}, {"sus4", {5, 7, 12}},
                                    {"add9", {4, 7, 14}}, {"dim", {3, 6, 12}}};
  std::string kind = word.text;
  const int root = TakeKey(kind);
  for (const Kind& known : kKinds) {
    if (kind == known.name) return {word.start, word.start + word.beats, root, known.tones};
  }
  throw std::runtime_error("can't read the chord " + word.text);
}

class Reader {
public:
  explicit Reader(const SoundRecipe& recipe) : recipe(recipe), random(std::uint64_t(recipe.seed)) {
    for (const Word& word : ReadWords(recipe.chords)) chords.push_back(ReadChord(word));
  }

  std::vector<SoundNote> ReadLayer(const SoundLayer& layer) {
    std::vector<Word> words = ReadWords(layer.notes);
    // A layer without notes sounds its own pitch; the 0.01 keeps round above 0, which the loop
    // below needs to move on.
    if (words.empty()) words.push_back({"x", 0, std::max(recipe.beats, 0.01f)});
    const float round = words.back().start + words.back().beats;
    const float end = layer.until > 0 ? layer.until : recipe.beats > 0 ? recipe.beats : layer.from + round;
    std::vector<SoundNote> notes;
    // 16 beats with a round of 4 start rounds at 0, 4, 8 and 12. The 0.001 keeps float rounding
    // from adding a note right at the end.
    for (float offset = layer.from; offset < end - 0.001f; offset += round) {
      for (const Word& word : words) {
        if (word.text != "-" && offset + word.start < end - 0.001f) AddTones(layer, word, offset + word.start, notes);
      }
    }
    return notes;
  }

private:
  void AddTones(const SoundLayer& layer, const Word& word, float beat, std::vector<SoundNote>& notes) {
    const float second = 60 / recipe.tempo;
    // Drawn once for the word, so that tones joined by + start together.
    const float start = std::max(0.f, beat * second + recipe.loose * random.Range(-1, 1));
    const float strength = word.strength * (recipe.loose > 0 ? random.Range(0.88f, 1) : 1);
    std::istringstream tones(word.text);
    for (std::string tone; std::getline(tones, tone, '+');) {
      const float hertz = tone == "x" ? layer.pitch : 440 * std::exp2(float(Key(layer, tone, beat) - 69) / 12);
      notes.push_back({start, kHeld * word.beats * second, hertz * std::exp2(recipe.shift / 12), strength});
    }
  }

  // Counted in semitones; the a above middle c is 69.
  int Key(const SoundLayer& layer, std::string tone, float beat) const {
    if (tone.empty() || !std::isdigit(static_cast<unsigned char>(tone[0]))) {
      const std::string name = tone;
      const int key = TakeKey(tone);
      // "a4" is 9 + 12 + 48 = 69, which AddTones turns into 440 hertz.
      return key + 12 + 12 * int(ReadNumber(tone, name));
    }
    const Chord& chord = ChordAt(beat);
    const int degree = int(std::max(ReadNumber(tone, tone), 1.f)) - 1;
    // In Dm7 a 3 is 2 + 3 = 5, and octave 4 adds 60: 65, the f above middle c. From 8 on the steps
    // begin again an octave higher.
    const int steps[] = {0, 2, chord.tones[0], 5, chord.tones[1], 9, chord.tones[2]};
    int above = chord.root + steps[degree % 7] + 12 * (degree / 7);
    if (layer.close) above %= 12;
    return above + 12 + 12 * layer.octave;
  }

  const Chord& ChordAt(float beat) const {
    if (chords.empty()) throw std::runtime_error("notes by number need chords");
    // The chords repeat after the last one's end. The search leaves out the last chord and so
    // falls back on it.
    const float place = std::fmod(beat + 0.001f, chords.back().end);
    return *std::find_if(chords.begin(), chords.end() - 1, [&](const Chord& chord) { return place < chord.end; });
  }

  const SoundRecipe& recipe;
  Random random;
  std::vector<Chord> chords;
};
}  // namespace

// Without sustain the held length doesn't count; with it, the release waits for the attack to end.
float NoteSeconds(const SoundLayer& layer, float length) {
  if (layer.sustain <= 0) return layer.attack + layer.decay;
  return std::max(length, layer.attack) + layer.release;
}

SoundScore ReadScore(const SoundRecipe& recipe) {
  if (!(recipe.tempo > 0)) throw std::runtime_error("a tempo must be above 0");
  SoundScore score{recipe};
  Reader reader(recipe);
  for (const SoundLayer& layer : recipe.layers) {
    score.layers.push_back(reader.ReadLayer(layer));
    for (const SoundNote& note : score.layers.back()) {
      const float rest = layer.room > 0 ? recipe.roomTime : 0;
      score.seconds = std::max(score.seconds, note.start + NoteSeconds(layer, note.length) + rest);
    }
  }
  // AddTones has shifted the notes already; these move by the same factor, in the score's copy of
  // the recipe only.
  for (SoundLayer& layer : score.recipe.layers) {
    layer.cut *= std::exp2(recipe.shift / 12);
    layer.cutEnd *= std::exp2(recipe.shift / 12);
  }
  // With beats given, the length is exact, whatever rings on: 32 beats at a tempo of 120 are 16
  // seconds.
  if (recipe.beats > 0) score.seconds = recipe.beats * 60 / recipe.tempo;
  return score;
}
