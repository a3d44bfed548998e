// The same point on the screen, in the world and on the interface.
#pragma once
#include "engine/ui/box.h"

Vec2 PlaceOn(const Object& object, Vec2 pixel);  // in that object's own units, from its place

Vec2 WorldBehind(const Object& widget);              // the world's point that shows where the widget is
void PutOver(Object& widget, Vec2 world);            // moves the widget to where a world's point shows
Box RoomOf(const Object& widget, const Object& on);  // that it takes there, in that object's own units
bool IsOver(const Object& object, Vec2 pixel);       // whether its picture, or one below it, covers the pixel
