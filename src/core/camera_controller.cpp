#include "core/camera_controller.h"

COMPONENT(CameraController)
