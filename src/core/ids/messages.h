// What the screens' toasts and popups say.
#pragma once
#include "engine/base/enums.h"

ENUM(MessageErrorType, DEFAULT, NETWORK_CONNECTION_FAILED, INSUFFICIENT_RESOURCES, NOT_ENOUGH_GEMS, NOT_ENOUGH_GOLD,
     INVALID_NAME, SUSPENDED_ACCOUNT, UPDATE_NEW_VERSION, SUSPENDED_ACCOUNT_AND_BLOCK_DEVICE)

ENUM(MessageTemplateType, PURCHASE_SUCCESS, COMEBACK_TOMORROW, COMING_SOON)

// The buttons of the notice popup.
ENUM(PopupNoticeType, Yes, YesNo, YesNoClose, YesClose)

ENUM(FadeColor, White, Black)

// The colour of a percentage.
ENUM(ColorText, NONE, GREEN, WHITE)
