#include "engine/platform/clipboard.h"

extern "C" void CopyText(const char* text);  // library.js

// A page may not look there unasked. What a player pastes comes as typed text.
std::string ReadMachineClipboard() { return ""; }
void WriteMachineClipboard(const std::string& text) { CopyText(text.c_str()); }
