// Decides when routines, delayed actions and end-of-frame actions go on. The only place that does.
#pragma once

enum class TaskPhase { PHYSICS_STEP, ROUTINES, TWEENS, FRAME_END };

// Runs what is due, in the order in which it began to wait; seconds come last, by due time, real ones after those of
// the game.
void RunDueTasks(TaskPhase phase);

void SweepTasksThisFrame();  // an owner has gone: its tasks end at the end of this frame, before memory goes
void SweepTasks();
