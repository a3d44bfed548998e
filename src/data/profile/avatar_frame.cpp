#include "data/profile/avatar_frame.h"

#include "core/localize_manager.h"

std::string AvatarFrameData::GetTitle() const { return Localize(description); }
