// Whole texts and files to values and back.
#pragma once
#include "engine/base/type_rules.h"

enum class Reading {
  CONTENT,  // our own files: an unknown member or a wrong type is an error with file, line and member
  ANSWER,   // a server's: unknown members are ignored, a wrong type fails the whole. Who gives `problems` also takes
            // ids that this version lacks: each costs the row of the list that holds it, or else its member
  SAVE,     // a player's: what can't be read keeps its default or is left out of its list; `problems` tells what that
            // was, and what this version doesn't know
};

std::string WriteText(void (*write)(Json& to, const void* from), const void* from, bool indented);
void ReadText(const std::string& text, const std::string& source, Reading reading, std::vector<std::string>* problems,
              void (*read)(const Json& from, void* to), void* to);

template <class T>
std::string ToText(const T& value, bool indented = false) {
  return WriteText(fieldTypeOf<T>.write, &value, indented);
}

// Throws "source:line: member what" when the text can't be read; with Reading::SAVE only when it is no JSON at all.
template <class T>
T FromText(const std::string& text, const std::string& source = "text", Reading reading = Reading::ANSWER,
           std::vector<std::string>* problems = nullptr) {
  T value{};
  ReadText(text, source, reading, problems, fieldTypeOf<T>.read, &value);
  return value;
}
