// What a sound is made of. content/sounds/NAME.json holds one recipe: layers that sound together, each an instrument
// with its notes. Without notes a layer sounds once, at its own pitch. How notes are written: score.h.
//   { "layers": [ { "wave": "SINE", "pitch": 880, "slide": 12, "decay": 0.05 } ] }
#pragma once
#include <string>
#include <vector>

#include "engine/base/type_rules.h"

ENUM(SoundWave, SINE, TRIANGLE, SAW, SQUARE, NOISE, PLUCK)  // PLUCK is a string that rings out over `decay`
ENUM(SoundFilter, LOW, BAND, HIGH)                          // what it lets through

struct SoundLayer {
  SoundWave wave = SoundWave::SINE;
  std::vector<std::string> notes;  // joined, and repeated until the piece ends
  float from = 0, until = 0;       // beats between which the layer is heard; until 0: to the end
  int octave = 4;                  // where the chord's root lies
  bool close = false;              // chord tones stay within one octave, so that chords follow each other smoothly
  float volume = 1;
  float pan = 0;   // -1 left to 1 right
  float room = 0;  // how much of it the room throws back

  float pitch = 440;      // hertz, of the note x
  float slide = 0;        // semitones that each note rises or falls ...
  float slideTime = 0.1;  // ... within these seconds
  float vibrato = 0;      // semitones, 5.5 times a second, once a note has stood for a moment
  float detune = 0;       // cents between two voices, one on each side

  float attack = 0.004;  // seconds
  float decay = 0.3;     // seconds from full strength to `sustain`
  float sustain = 0;     // what is left while a note is held; 0: it rings out, however long it is written
  float release = 0.1;   // seconds after a held note

  float bell = 0;         // a second sine bends the first: hollow, wooden, metallic ...
  float bellRatio = 2;    // ... by its pitch beside the note's
  float bellDecay = 0.2;  // seconds in which that wears off
  float breath = 0;       // share of noise in the tone

  SoundFilter filter = SoundFilter::LOW;
  float cut = 0;        // hertz; 0: no filter
  float cutEnd = 0;     // where `cut` moves within cutTime; 0: it stays
  float cutTime = 0.2;  // seconds
  float ring = 0;       // 0 to 1: how much the filter sings at its edge

  FIELDS(wave, notes, from, until, octave, close, volume, pan, room, pitch, slide, slideTime, vibrato, detune, attack,
         decay, sustain, release, bell, bellRatio, bellDecay, breath, filter, cut, cutEnd, cutTime, ring)
};

struct SoundRecipe {
  std::string like;    // made as this other sound, with `shift`, `level` and `seed` of its own
  float shift = 0;     // semitones that all layers are moved by
  float level = 0;     // decibels louder than the game's other sounds: all are brought to one loudness first
  int seed = 1;        // of its noise
  float vary = 0;      // semitones by which it differs each time it plays once
  float tempo = 60;    // beats a minute, so without a tempo beats are seconds
  float beats = 0;     // length of a loop, whose end sounds on into its beginning; 0: ends with its last note
  float loose = 0;     // seconds by which players miss the beat
  float roomTime = 1;  // seconds that the room rings
  std::vector<std::string> chords;
  std::vector<SoundLayer> layers;

  FIELDS(like, shift, level, seed, vary, tempo, beats, loose, roomTime, chords, layers)
};
