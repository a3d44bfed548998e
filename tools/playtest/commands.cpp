#include "commands.h"

#include <cstdio>

#include "script.h"

namespace {
struct Command {
  const char* name;  // one word or more
  CommandFunction* run;
  const char* usage;
  const char* help;
};

// Reading the script has put the other file's lines in its place, unless there is none.
void Include(Playthrough&, Words& words) { throw WrongScript("can't read " + words.Rest("a file")); }

// The first row whose name begins the line is meant, so longer names stand before shorter ones.
constexpr Command kCommands[] = {
    {"seed", Seed, "7 | new", "before the start: of all chance; new is another at each run, or MONKEY_SEED"},
    {"screen", ScreenSize, "1080 1920", "before the start: the screen's size in pixels"},
    {"save", Save, "KEY[/member] VALUE", "before the start: puts a number, a text, JSON or @file into the store"},
    {"record", Record, "out.wav", "before the start: all that is heard until the game ends, in build/pictures"},
    {"limit", Limit, "60", "real seconds that the rest of the script may take; without it all may take 30"},
    {"clock device", ClockOfDevice, "2024-07-01T00:00:05Z", "the date that the device shows"},
    {"clock server", ClockOfServer, "2024-07-01T00:00:05Z", "the server's date"},
    {"clock", Clock, "2024-07-01T00:00:05Z", "both dates, at any time"},

    {"start", Start, "[SCENE]", "starts the game, at its first scene when none is named"},
    {"restart", Restart, "", "the player closes the game and opens it again"},
    {"kill", Kill, "", "the game's process dies at once and is started again"},
    {"phone", Phone, "bo",
     "all that follows is done on this player's phone, with its own save and game; the first is tester"},

    {"wait", Wait, "3.5", "plays so many seconds of real time"},
    {"until", Until, "WIDGET 120", "plays until a widget, a screen or a scene shows, at most so many seconds"},
    {"sleep", Sleep, "8h", "the app is in the background for so long: 90s, 30m, 8h, 2d"},

    {"tap", Tap, "WIDGET", "waits up to 5 s until it can be tapped, and taps it"},
    {"touch", Touch, "WIDGET | X Y",
     "taps it or this pixel at once, for as long as a finger does; several in a row are several fingers"},
    {"drag", Drag, "WIDGET WIDGET | WIDGET 100 -40", "drags it to another, or by so many pixels right and down"},
    {"swipe", Swipe, "X Y 100 -40", "drags from this pixel, whatever is there"},
    {"keys", Keys, "\"text\"", "types, wherever that goes"},
    {"type", Type, "WIDGET \"text\"", "taps an input field and types"},
    {"back", Back, "", "presses the back key"},
    {"monkey", Monkey, "400", "does so many things at random, or MONKEY_STEPS, and then must find the way home"},

    {"expect no save", ExpectNoSave, "KEY[/member/0]", "nothing is stored there"},
    {"expect no log", ExpectNoLog, "\"text\"", "no line of the log has this text"},
    {"expect no", ExpectNoWidget, "WIDGET", "it does not show"},
    {"expect save", ExpectSave, "KEY[/member/0] [< | >] VALUE", "what the store holds"},
    {"expect count", ExpectCount, "\"data_user_\" 17", "so many keys of the store begin like this"},
    {"expect changed", ExpectChanged, "KEY[/member/0] [+100]", "since it was noted"},
    {"expect log", ExpectLog, "\"text\"", "a line of the log has this text"},
    {"expect request", ExpectRequest, "METHOD /path", "a server has received it"},
    {"expect", ExpectWidget, "WIDGET [[has] \"text\"]", "it shows, with this text; has: among more"},
    {"note", Note, "KEY[/member/0]", "remembers a value of the store"},
    {"allow error", AllowError, "\"text\"", "an error with this text may come; any other one fails the script"},

    {"server delay", ServerDelay, "8", "all answers come so many seconds late"},
    {"server program", ServerAsProgram, "[DATE]",
     "the program of ./serve answers, over 127.0.0.1; its date is today's unless given"},
    {"server down", ServerDown, "", "no connection from now on"},
    {"server up", ServerUp, "", "... and back"},
    {"server", Server, "METHOD /path [once] [500] [@file | JSON] | METHOD /path normal",
     "what is answered there instead of the game server's own answer; * stands for any part of the path"},

    {"service", Service, "NAME [ANSWER] [late 25] | NAME normal",
     "how ads, the store or the social login answer from now on, and after how many seconds"},

    {"print screen", PrintScreen, "", "what shows: names, texts and the pixels of their middles"},
    {"print log", PrintLog, "", "all that the game has logged"},
    {"print save", PrintSave, "KEY[/member/0]", "what the store holds"},
    {"print", PrintWidget, "WIDGET", "what shows of it"},
    {"picture", Picture, "out.png", "what the screen shows, in build/pictures"},
    {"film", Film, "out.png 2 0.1 [LEFT TOP WIDTH HEIGHT]",
     "plays on for 2 s, with a picture every 0.1 s on one sheet, of all or of these pixels"},
    {"include", Include, "FILE", "steps that several scripts share"},
};

bool TakeAll(Words& words, const char* name) {
  Words left = words, names{name};
  while (!names.AtEnd())
    if (!left.Take(names.Next("a name"))) return false;
  words = left;
  return true;
}
}  // namespace

void RunCommand(Playthrough& play, Words& words) {
  for (const Command& command : kCommands) {
    if (!TakeAll(words, command.name)) continue;
    try {
      command.run(play, words);
      return words.End();
    } catch (const WrongScript& error) {
      throw WrongScript(std::string(error.what()) + "  (" + command.name + " " + command.usage + ")");
    }
  }
  throw WrongScript("there is no command " + words.Next("a command"));
}

void PrintHelp() {
  std::printf(
      "./playtest FILE...   plays scripts with the real game, without a window\n\n"
      "One command a line, # begins a comment, words with spaces stand in double quotes. A WIDGET is an object's name\n"
      "or a path of names, ui_shop/cell#3/btBuy: the third cell that shows among its siblings.\n\n");
  for (const Command& command : kCommands)
    std::printf("  %s\n        %s\n", (std::string(command.name) + " " + command.usage).c_str(), command.help);
}
