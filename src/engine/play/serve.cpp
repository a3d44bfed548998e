#include "engine/play/serve.h"

#include "engine/app/app.h"
#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/screen.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/paint/sprites.h"
#include "engine/platform/device.h"
#include "engine/play/crash_report.h"
#include "engine/play/legible.h"
#include "engine/play/play_transport.h"
#include "engine/play/service_answers.h"
#include "engine/play/sight.h"
#include "engine/sound/tape.h"
#include "engine/ui/input.h"

namespace {
using WallClock = std::chrono::steady_clock;
constexpr int kDragFrames = 12;  // a fifth of a second, as a finger takes
constexpr int kTouchFrames = 5;  // a quick finger stays for a twelfth
constexpr int kFirstScenes = 5;  // at most so many lead to the one that a script starts with

class PlayServer {
public:
  explicit PlayServer(int socket) : channel(socket) {
    ReportCrashes();
    SetLogListener([this](LogKind kind, const std::string& line) {
      Tell({.kind = kind == LogKind::ERROR ? PlayNewsKind::ERROR : PlayNewsKind::NOTE, .text = line});
    });
    SetDevice(std::make_unique<DeviceStandIn>());
    SetHttpTransport(std::make_unique<PlayTransport>([this](const PlayRequest& request) {
      Tell({.kind = PlayNewsKind::REQUEST, .text = ToText(request)});
      return channel.Receive<PlayReply>();
    }));
    SetFrameParts({.input = TellInput});
    PaintAheadAtOnce();
  }
  void Run();

private:
  PlayChannel channel;
  std::unique_ptr<Screen> screen;
  WallClock::time_point end;  // of the time that the current order may take
  double told = Time::real;   // up to here the tool knows what time has passed
  bool isOver = false;
  std::vector<Vec2> touched;  // where fingers lie, one for each touch of a row
  int framesTouched = 0;

  void Tell(PlayNews news);
  PlayNews Obey(const PlayOrder& order);
  PlayNews Begin(const PlayOrder& order);
  PlayNews Look(const std::string& widget);

  void FinishTouches(PlayTask next);
  void PlayFrame();
  void Play(double seconds);
  Sight PlayUntil(Sight (*look)(const std::string&), const std::string& widget, double seconds);
  Vec2 Reach(const std::string& widget, double seconds);
  void Drag(const PlayOrder& order);
  void Sleep(double seconds);
};

void PlayServer::Run() {
  while (!isOver) {
    const auto order = channel.Receive<PlayOrder>();
    if (!order) return;
    end = WallClock::now() + std::chrono::microseconds(std::int64_t(order->limit * 1e6));
    PlayNews answer;
    try {
      FinishTouches(order->task);
      answer = Obey(*order);
    } catch (const std::exception& error) {
      answer = {.kind = PlayNewsKind::FAILED, .text = error.what()};
    }
    Tell(std::move(answer));
  }
}

void PlayServer::Tell(PlayNews news) {
  news.played = std::lround((Time::real - told) * 1000);
  told += double(news.played) / 1000;
  channel.Send(news);
}

PlayNews PlayServer::Obey(const PlayOrder& order) {
  switch (order.task) {
    case PlayTask::START: return Begin(order);
    case PlayTask::WAIT: Play(order.seconds); break;
    case PlayTask::UNTIL: {
      const Sight sight = PlayUntil(FindWidget, order.widget, order.seconds);
      if (!sight.shows) throw std::runtime_error(sight.problem);
      break;
    }
    case PlayTask::TAP: {
      const Vec2 pixel = Reach(order.widget, order.seconds);
      TouchDown(pixel);
      PlayFrame();
      TouchUp(pixel);
      PlayFrame();
      break;
    }
    case PlayTask::TOUCH: {
      const Vec2 pixel = order.widget.empty() ? order.pixels : Reach(order.widget, 0);
      TouchDown(pixel, int(touched.size()));
      touched.push_back(pixel);
      break;
    }
    case PlayTask::DRAG: Drag(order); break;
    case PlayTask::TYPE:
      TypeText(order.text);
      PlayFrame();
      break;
    case PlayTask::BACK:
      PressBack();
      PlayFrame();
      break;
    case PlayTask::SLEEP: Sleep(order.seconds); break;
    case PlayTask::LOOK: return Look(order.widget);
    case PlayTask::CHOICES: return {.choices = FindChoices()};
    case PlayTask::DESCRIBE: {
      if (order.widget.empty()) return {.text = DescribeScreen()};
      const Sight sight = FindWidget(order.widget);
      if (!sight.object) throw std::runtime_error(sight.problem);
      return {.text = DescribeWidget(*sight.object)};
    }
    case PlayTask::PICTURE:
      screen->SavePicture(order.text);
      for (const std::string& text : FindUnreadable()) LogError("can't be read: " + text);
      break;
    case PlayTask::RECORD: RecordSounds(order.text); break;
    case PlayTask::SET_CLOCK: SetDeviceClock(order.date); break;
    case PlayTask::SET_SERVICE: SetServiceAnswer(order.service, order.text); break;
    case PlayTask::QUIT:
      LeaveApp();  // a phone puts the app into the background before it ends it
      PlayFrame();
      isOver = true;
      break;
  }
  return {};
}

PlayNews PlayServer::Begin(const PlayOrder& order) {
  chance.Seed(std::uint64_t(order.seed));
  looks.Seed(std::uint64_t(order.seed) + 1);
  SetDeviceClock(order.date);
  screen = std::make_unique<Screen>(
      ScreenOptions{.inWindow = false, .width = int(order.pixels.x), .height = int(order.pixels.y)});
  shortcutScene = order.text;
  for (int scenes = 0; scenes < kFirstScenes && (order.text.empty() || SceneName() != order.text); ++scenes)
    PlayFrame();
  PlayFrame();
  return {};
}

PlayNews PlayServer::Look(const std::string& widget) {
  const Sight sight = FindWidget(widget);
  if (!sight.shows) return {.kind = PlayNewsKind::FAILED, .text = sight.problem};
  PlayNews news;
  if (sight.object) news.texts = TextsOf(*sight.object);
  return news;
}

// Touches that come in a row begin in one frame. What the script does next waits until they have ended, but for
// pictures and films, which show the fingers' work.
void PlayServer::FinishTouches(PlayTask next) {
  using enum PlayTask;
  if (next == WAIT || (next == TOUCH && framesTouched == 0)) return;
  if (next == PICTURE && framesTouched > 0) return;
  while (!touched.empty()) {
    PlayFrame();
    if (next == PICTURE) return;
  }
}

void PlayServer::PlayFrame() {
  if (WallClock::now() > end) throw std::runtime_error("no time left");
  if (!touched.empty() && framesTouched++ == kTouchFrames) {
    for (std::size_t finger = 0; finger < touched.size(); ++finger) TouchUp(touched[finger], int(finger));
    touched.clear();
    framesTouched = 0;
  }
  const double before = Time::real;
  RunAppFrame();
  PassDeviceTime(TimeSpan::OfMilliseconds(std::lround(Time::real * 1000) - std::lround(before * 1000)));
}

void PlayServer::Play(double seconds) {
  const double due = Time::real + seconds;
  while (!Time::Reached(Time::real, due)) PlayFrame();
}

Sight PlayServer::PlayUntil(Sight (*look)(const std::string&), const std::string& widget, double seconds) {
  const double due = Time::real + seconds;
  Sight sight = look(widget);
  while (!sight.shows && !Time::Reached(Time::real, due)) {
    PlayFrame();
    sight = look(widget);
  }
  return sight;
}

Vec2 PlayServer::Reach(const std::string& widget, double seconds) {
  const Sight sight = PlayUntil(FindTappable, widget, seconds);
  if (!sight.shows) throw std::runtime_error(sight.problem);
  return sight.pixel;
}

void PlayServer::Drag(const PlayOrder& order) {
  const Vec2 from = order.widget.empty() ? order.from : Reach(order.widget, order.seconds);
  const Vec2 to = order.target.empty() ? from + order.pixels : Reach(order.target, order.seconds);
  TouchDown(from);
  for (int i = 1; i <= kDragFrames; ++i) {
    PlayFrame();
    TouchMove(from + (to - from) * (float(i) / kDragFrames));
  }
  PlayFrame();  // it rests before it leaves, so that nothing is flung
  PlayFrame();
  TouchUp(to);
  PlayFrame();
}

void PlayServer::Sleep(double seconds) {
  LeaveApp();
  PlayFrame();
  PassDeviceTime(TimeSpan::OfSeconds(seconds));
  ReturnToApp();
  PlayFrame();
}

PlayServer* server = nullptr;
}  // namespace

void ConnectPlaytest(int socket) { server = new PlayServer(socket); }  // until the process ends
void ServePlaytest() { server->Run(); }
