/*
 * Plays clips on several tracks and adds up their motions for the objects or the puppet. StepClips
 * runs once for all players: each advances its tracks and notes what happened as news, then the
 * objects are moved, and only then are the listeners told. So a listener finds everything in its
 * new place, and what it does to players can't disturb the stepping.
 */
#include "engine/animation/clips.h"

#include "engine/animation/puppet.h"
#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/model.h"
#include "engine/objects/switched_on.h"

COMPONENT(Clips)

// ---- what others call
const Clip* Clips::FindClip(const std::string& name) const {
  // The component's own clips hide those of the same name in the sets, and these hide the
  // puppet's.
  if (const Clip* own = clips.Find(name)) return own;
  for (const std::string& set : sets)
    if (const Clip* clip = ClipSet(set).Find(name)) return clip;
  const Puppet* puppet = object.Find<Puppet>();
  return puppet ? puppet->FindClip(name) : nullptr;
}

// Makes the track that follows another one. The old clip stays at the place it had reached and is
// only blended out; a blend that was still going on in the old track is dropped.
Clips::Track Clips::Begun(const Track& before, const std::string& name, const Clip& clip,
                          const PlayOptions& options) const {
  Track track{&clip, name};
  track.speed = std::max(0.f, options.speed);
  track.loops = options.loop.value_or(clip.loop);
  // Advance skips this frame, so the clip is seen from its beginning before time moves it.
  track.sinceFrame = Time::frames;
  track.before = before.clip;
  track.beforeAt = before.at;
  track.mix = before.clip ? options.mix : 0;
  return track;
}

void Clips::Play(const std::string& name, PlayOptions options) {
  const Clip* clip = FindClip(name);
  // Thrown before the track is touched, so what was playing goes on.
  if (!clip) throw std::runtime_error(object.name + " has no clip " + name);
  Track& track = tracks.at(std::size_t(options.track));
  track = Begun(track, name, *clip, options);
  movesObjects = !object.Find<Puppet>();
  // Shows the first pose at once. While the component is off, OnEnable does this later.
  if (EngineAccess::IsOn(*this)) MoveObjects();
}

void Clips::Clear() {
  tracks = {};
  moved.ToRest();
}

void Clips::Hold(bool isHeld) {
  for (Track& track : tracks) track.isHeld = isHeld && track.clip;
}

const std::string& Clips::Current(int track) const { return tracks.at(std::size_t(track)).name; }
bool Clips::IsOver(int track) const {
  const Track& asked = tracks.at(std::size_t(track));
  // A track on which nothing plays counts as over.
  return !asked.clip || asked.isOver;
}

float Clips::Length(const std::string& name) const {
  if (const Clip* clip = FindClip(name)) return clip->length;
  throw std::runtime_error(object.name + " has no clip " + name);
}

float Clips::MarkTime(const std::string& name, std::string_view mark) const {
  const float length = Length(name);
  for (const MarkTimes::Mark& told : FindClip(name)->marks.marks)
    if (told.name == mark) return told.time;
  // A clip without that mark answers with its end.
  return length;
}

Motion Clips::MotionOf(PartName part) const {
  Motion all;
  for (const Track& track : tracks) {
    if (!track.clip) continue;
    Motion motion = track.clip->MotionOf(part, track.at);
    // With a mix of .2 and .05 played, the pose is a quarter of the new clip and three quarters of
    // the old.
    if (track.before && track.played < track.mix)
      motion = track.before->MotionOf(part, track.beforeAt).Mixed(motion, float(track.played) / track.mix);
    all = all + motion;
  }
  return all;
}

// ---- its life
void Clips::OnCreate() { CheckClips(clips, object.name); }

void Clips::OnEnable() {
  // A clip that was started while the component was off has precedence over the one set to play by
  // itself.
  if (!play.empty() && !tracks[0].clip) {
    Play(play);
    tracks[0].at = start;
    // When starting later, marks up to and at the start count as past and are not told.
    tracks[0].isFreshLap = start == 0;
  }
  MoveObjects();
}

void Clips::OnDisable() { Clear(); }

void Clips::MoveObjects() {
  if (!movesObjects) return;
  for (const Track& track : tracks)
    if (track.clip) moved.Find(object, *track.clip);
  moved.Move(*this);
}

// ---- playing on
void Clips::Add(NewsList& news, News::Kind kind, ClipMark mark) {
  news.push_back({kind, *this, EngineAccess::Enabling(*this), std::move(mark)});
}

void Clips::Advance(NewsList& news) {
  const double seconds = double(realTime ? Time::realFrame : Time::frame);
  for (Track& track : tracks) {
    if (!track.clip) continue;
    // Told once for each clip begun, even if it is held, and ahead of its marks.
    if (!std::exchange(track.isTold, true)) Add(news, News::STARTED, {.clip = track.name});
    if (track.sinceFrame == Time::frames || track.isHeld) continue;
    // Blending runs on plain seconds, whatever the track's speed.
    track.played += seconds;
    Advance(track, seconds, news);
  }
}

void Clips::Advance(Track& track, double seconds, NewsList& news) {
  const bool wasOver = track.isOver;
  double to = track.at + seconds * double(track.speed);
  // One long frame may end several laps: at .4 of a .5 long loop, a step of .8 leads to 1.2, then
  // .7, then .2, with two ends told. At speed 0 nothing moves, so no lap ends.
  while (to > track.at && !track.isOver && Time::Reached(to, double(track.clip->length))) {
    to -= double(track.clip->length);
    FinishLap(track, news);
  }
  if (!track.isOver) PlayTo(track, to, news);
  if (track.isOver && !wasOver) GoOn(track, news);
}

void Clips::FinishLap(Track& track, NewsList& news) {
  TellMarks(track, double(track.clip->length), news);
  Add(news, News::ENDED, {.clip = track.name});
  track.isOver = !track.loops;
  track.isFreshLap = track.loops;
  // -1 lies before every mark, as none may be below 0. A clip that doesn't loop stays at its last
  // pose.
  track.at = track.loops ? -1 : double(track.clip->length);
}

// A lap that has hardly begun keeps its first mark for the next frame: who restarts the clip at each lap hears it once.
void Clips::PlayTo(Track& track, double to, NewsList& news) {
  if (Time::Tick(to) > Time::kToleranceTicks) {
    TellMarks(track, to, news);
    track.isFreshLap = false;
  }
  track.at = to;
}

// Begins the next clip at its start, with the same speed; time left over from the ended one is
// dropped. Only the first track can hide the object.
void Clips::GoOn(Track& track, NewsList& news) {
  const std::string next = track.clip->next;
  if (const Clip* clip = next.empty() ? nullptr : FindClip(next))
    track = Begun(track, next, *clip, {.speed = track.speed});
  else if (hidesAtEnd && &track == &tracks[0])
    Add(news, News::HIDE, {});
}

// Those after the place where the track stands, up to and with the new one.
void Clips::TellMarks(const Track& track, double to, NewsList& news) {
  for (const MarkTimes::Mark& mark : track.clip->marks.marks) {
    const double time = double(mark.time);
    // A mark at the old place was told by the step that arrived there: from .2 to .3 a mark at .3
    // is told, from .3 on it is past. A fresh lap has told none yet, not even one at 0.
    const bool isPast = !track.isFreshLap && Time::Reached(track.at, time);
    if (!isPast && Time::Reached(to, time)) Add(news, News::MARKED, {mark.name, mark.index, track.name});
  }
}

void Clips::Tell(const News& news) {
  Clips* player = news.player.Get();
  // An earlier listener may have destroyed the player or switched it off. If it was switched off
  // and on again, the news belongs to its former showing and is dropped as well.
  if (!player || !EngineAccess::IsOn(*player) || EngineAccess::Enabling(*player) != news.showing) return;
  switch (news.kind) {
    case News::STARTED: return player->started(news.mark.clip);
    case News::MARKED: return player->marked(news.mark);
    case News::ENDED: return player->ended(news.mark.clip);
    case News::HIDE:
      // Asked again, since a listener to the end may have begun another clip.
      if (player->IsOver()) player->object.Hide();
  }
}

void StepClips() {
  static auto& news = *new Clips::NewsList;  // both keep their room between frames
  static auto& players = *new std::vector<Clips*>;
  news.clear();
  for (Clips* player : clipsOn.All()) player->Advance(news);
  players = clipsOn.All();  // moving shows and hides things, and so changes the list
  for (Clips* player : players)
    if (EngineAccess::IsOn(*player)) player->MoveObjects();
  for (const Clips::News& item : news) Clips::Tell(item);
}
