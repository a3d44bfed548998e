#include "data/avatar_frame.h"

#include "startup/localize_manager.h"

std::string AvatarFrameData::GetTitle() const { return Localize(description); }
