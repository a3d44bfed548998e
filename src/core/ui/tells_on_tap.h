// On a picture or a number: says what it is.
//   { "name": "power", "Button": {}, "TellsOnTap": { "text": "How strong your team is" } }
#pragma once
#include <string>

#include "engine/objects/object.h"

class TellsOnTap : public Component {
public:
  std::string text;
  FIELDS(text)
  void OnCreate() override;
};
