// On a picture or a number: says what it is.
//   { "name": "power", "Button": {}, "TellsOnTap": { "text": "Strength in battle" } }
#pragma once
#include <string>

#include "engine/objects/object.h"

class TellsOnTap : public Component {
public:
  std::string text;
  FIELDS(text)
  void OnCreate() override;
};
