// On a picture or a number: says what it is.
//   { "name": "power", "Button": {}, "TellsOnTap": { "text": "Strength in battle" } }
#pragma once
#include <string>

#include "engine/objects/object.h"
#include "engine/objects/signal.h"

Signal<>& TapsOnAllOf(Object& object);  // also between a counter's picture and its number

class TellsOnTap : public Component {
public:
  std::string title, text;  // the title may be missing
  FIELDS(title, text)
  void OnCreate() override;
};
