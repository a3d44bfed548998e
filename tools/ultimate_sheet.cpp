// Ultimates of turn-based battles as films, to look at them while editing a kit or its effects.
#include <cstdio>

#include "battle_turnbased/combat/base_unit_tb.h"
#include "core/ids/heroes.h"
#include "engine/base/program_help.h"
#include "engine/draw/screen.h"
#include "tools/bench/bench_player.h"
#include "tools/duels.h"
#include "tools/film_sheet.h"

namespace {
constexpr char kHelp[] = R"(ultimate_sheet OUT.png 37    the ultimate of the hero with this id
ultimate_sheet OUT.png 37 --step 0.05
One picture every 0.15 s, or every STEP, from the moment before he acts to the next turn. He stands behind his allies,
before six enemies who have as much left as he takes from them.
)";

constexpr int kPlace = 3;
constexpr float kLongest = 12, kAfterwards = .4f;  // seconds
constexpr SDL_Rect kField{0, 90, 720, 1060};

void Play(float seconds) {
  for (int frame = 0; frame < int(seconds * float(Time::rate) + .5f); ++frame) RunFrame();
}

// The others wait until he has had his turn.
Ref<BaseUnitTB> BeginWith(HeroID hero) {
  using enum HeroID;
  std::vector<HeroID> team{DALTON, PAVEL, ALLERIA, hero, LILY, JAKE};
  const BaseModeTB& mode = BeginDuel(GrownTeam(team), GrownTeam({EDWIN, KRATOS, JUSTER, MINA, RAMBO, KAREN}));
  const Ref<BaseUnitTB> caster = mode.unitTeamA.at(kPlace);
  for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes())
    if (unit != caster) unit->TakeCCs({{caster, CrowdControlType::DISARM, 1, 1}});
  caster->ReceiveEnergy(BaseUnitTB::kFullEnergy);
  for (int frame = 0; frame < 1000 && !mode.IsActing(*caster); ++frame) RunFrame();
  return caster;
}

void FilmUltimate(const std::string& file, HeroID hero, float step) {
  const BenchPlayer player;
  Screen screen({.inWindow = false});
  const Ref<BaseUnitTB> caster = BeginWith(hero);
  const BaseModeTB& mode = *GameControllerTB::Instance()->mode;
  FilmSheet film;
  float after = 0;
  for (float time = 0; time < kLongest && after < kAfterwards; time += step) {
    screen.SavePicture(file);
    film.Add(file, kField);
    if (!mode.IsActing(*caster)) after += step;
    Play(step);
  }
  film.Save(file);
}
}  // namespace

int main(int count, char** words) try {
  if (AsksForHelp(count, words, kHelp)) return 0;
  if (count != 3 && count != 5) throw std::runtime_error(kHelp);
  FilmUltimate(words[1], HeroID(std::stoi(words[2])), count == 5 ? std::stof(words[4]) : .15f);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
