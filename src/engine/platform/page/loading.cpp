#include "engine/platform/loading.h"

extern "C" {  // library.js
double ShareOfBar();
void Speak(const char* language);
}

float LoadedBefore() { return float(ShareOfBar()); }
void SpeakAround(const std::string& language) { Speak(language.c_str()); }
