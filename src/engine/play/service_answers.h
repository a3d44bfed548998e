// What a playthrough or a test has said about services outside the game (social login, ads, the store of the phone).
// Whatever stands in for such a service asks here before it answers.
//   service store.buy late 25        in a playthrough
//   SetServiceAnswer("store.buy", "late 25");
#pragma once
#include <string>

void SetServiceAnswer(const std::string& service, const std::string& answer);  // "": as usual again
std::string ServiceAnswer(const std::string& service);                         // "" while nothing was said
void ForgetServiceAnswers();
