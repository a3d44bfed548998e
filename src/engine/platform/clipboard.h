/*
 * Passes plain text between the program and the machine's clipboard.
 */
#pragma once
#include <string>

std::string ReadMachineClipboard();
void WriteMachineClipboard(const std::string& text);
