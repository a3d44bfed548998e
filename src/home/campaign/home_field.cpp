// The ground before the castle, behind all that the campaign tab shows. Whoever stands there answers a tap: the
// player's own lead to their pages, enemies tell how they fight.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_tag.h"
#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/units/enemy_data.h"
#include "engine/ui/widget_sound.h"

namespace {
void OpenHero(const BaseUnit& hero) { OpenHeroPage(HeroID(hero.id)); }

void OpenTurret(const BaseUnit& turret) {
  ThisRun<HomeArrival>().upgradeTurret = TurretID(turret.id);
  HomeScreen::Instance()->OpenUpgrade(MenuUpgradeType::TURRETS);
}

void OpenCastle(const BaseUnit&) { HomeScreen::Instance()->OpenUpgrade(MenuUpgradeType::CASTLE); }

void TellOfEnemy(const BaseUnit& enemy) {
  UIManager::Instance()->ShowTooltips(Localize(HowItFights(EnemyID(enemy.id))), TextAlign::CENTER);
}

class HomeField : public Touchable {
public:
  void OnTap(const Finger& finger) override {
    const Ref<GameController> battle = GameController::Instance();
    if (!battle || !battle->mode) return;
    const BaseMode& mode = *battle->mode;
    Found found{finger.World()};
    for (const Ref<BaseUnit>& hero : mode.heroes) Look(*hero, OpenHero, found);
    for (const Ref<BaseUnit>& enemy : battle->GetEnemies()) Look(*enemy, TellOfEnemy, found);
    if (mode.turret) Look(*mode.turret, OpenTurret, found);
    if (!found.unit && mode.castle && IsOnCastle(mode.castle->object, found.place))
      found = {.unit = &*mode.castle, .answer = OpenCastle};
    if (!found.unit) return;
    if (last.Get() != found.unit)  // the bubble knows only the ground, and closes when that is tapped again
      if (Tooltips* other = FindShown<Tooltips>()) other->object.Hide();
    last = *found.unit;
    PlayWidgetSound(AudioTag::SFX_SELECT);
    found.answer(*found.unit);
  }

private:
  struct Found {
    Vec2 place;  // of the finger, in the world
    BaseUnit* unit = nullptr;
    void (*answer)(const BaseUnit&) = nullptr;
    float distance = 0;
  };
  Ref<BaseUnit> last;  // who was tapped

  // They stand close together: the one whose middle is nearest is meant.
  static void Look(BaseUnit& unit, void (*answer)(const BaseUnit&), Found& found) {
    constexpr float kFingertip = 16;  // canvas units around them
    const std::vector<Puppet*> puppets = unit.object.FindBelow<Puppet>();
    if (unit.IsDead() || puppets.empty()) return;
    const Puppet& body = *puppets.front();
    const Vec2 way = PlaceOnPicture(body, found.place) - body.Middle();
    const Vec2 reach = body.Size() * .5f + Vec2{kFingertip, kFingertip};
    if (std::abs(way.x) > reach.x || std::abs(way.y) > reach.y) return;
    if (!found.unit || way.Length() < found.distance) found = {found.place, &unit, answer, way.Length()};
  }

  static bool IsOnCastle(const Object& castle, Vec2 world) {
    return std::ranges::any_of(castle.FindBelow<Image>(),
                               [=](const Image* part) { return part->Covers(PlaceOnPicture(*part, world)); });
  }

  static Vec2 PlaceOnPicture(const Visual& picture, Vec2 world) {
    return picture.object.ToLocal(world) * kUnitsInWorldUnit;
  }
};
COMPONENT(HomeField)
}  // namespace
