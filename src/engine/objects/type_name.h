// A class's name as the code writes it, for messages.
#pragma once
#include <string>
#include <typeinfo>

std::string TypeName(const std::type_info& type);
