#include "data/dynamic_value.h"

DynamicValue& DynamicValue::Instance() {
  static Ref<DynamicValue> current;
  if (!current) {
    Object& object = Object::Create("DynamicValue");
    object.Keep();
    current = object.Add<DynamicValue>();
  }
  return *current;
}
