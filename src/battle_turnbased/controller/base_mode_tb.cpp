#include "battle_turnbased/controller/base_mode_tb.h"

#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/hud/ui_game_play_tb.h"
#include "core/audio_manager.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_setting_data.h"
#include "data/units/outfit_data.h"
#include "data/user_data.h"

namespace {
constexpr int kFirstDeadlyRound = 10;
constexpr float kBetweenTurns = .1f, kBetweenRounds = 1;
constexpr double kLongestTurn = 20;  // seconds; whoever takes longer will never end
constexpr float kShade = .7f, kDarkeningSeconds = 1, kBrighteningSeconds = .5f;

template <class Hook>
void TellAll(const UnitsTB& units, const Hook& hook) {
  for (const Ref<BaseUnitTB>& unit : units) Guarded(unit->object.name.c_str(), [&] { hook(*unit); });
}

std::string NamesIn(const UnitsTB& units) {
  std::string names;
  for (const Ref<BaseUnitTB>& unit : units) names += unit->object.name + "-";
  return names;
}

bool IsFieldInSight() {
  const Ref<UIManager> screens = UIManager::Instance();
  return !screens || !screens->IsFading();
}

std::string ModelOf(HeroID hero) { return Format("models/duel/heroes/{0}", int(hero)); }
}  // namespace

// ---- the beginning
void BaseModeTB::Initialize() {
  LoadTeams();
  map = Object::Instantiate(mapModel, &object).Get<BaseMapTB>();
  const DynamicValue& battle = DynamicValue::Instance();
  modifiersTeamA = battle.teamA.GetModifiers();
  modifiersTeamB = battle.teamB.GetModifiers();
  CreateHeroes();
}

void BaseModeTB::CreateHeroes() {
  CreateTeam(DynamicValue::Instance().teamA, true);
  CreateTeam(DynamicValue::Instance().teamB, false);
}

// Teams may come from a server: nobody stands where there is no place or where somebody stands already.
void BaseModeTB::CreateTeam(const TeamDataTB& team, bool isTeamA) {
  std::array<const SlotDataTB*, TeamDataTB::kPlaces> places{};
  for (const SlotDataTB& slot : team.slots)
    if (slot.slotIndex >= 0 && slot.slotIndex < TeamDataTB::kPlaces && !places[std::size_t(slot.slotIndex)])
      places[std::size_t(slot.slotIndex)] = &slot;
  for (const SlotDataTB* slot : places)
    if (slot && HasContent(ModelOf(slot->heroData.id)))
      AddUnit(Object::Instantiate(ModelInOutfit(ModelOf(slot->heroData.id), slot->heroData.outfitId), &object)
                  .Get<BaseUnitTB>(),
              *slot, isTeamA);
}

void BaseModeTB::AddUnit(BaseUnitTB& unit, const SlotDataTB& slot, bool isTeamA) {
  unit.battleId = int(unitTeamA.size() + unitTeamB.size());
  (isTeamA ? unitTeamA : unitTeamB).push_back(unit);
  unit.object.SetWorld(map->PlaceOf(isTeamA, slot.slotIndex));
  unit.Init(slot, isTeamA, *this);
  DebugCustom::LogFormat("{0} signature={1}", unit.object.name, slot.heroData.signatureItemLevel);
}

void BaseModeTB::StartGame() {
  if (const Ref<UIGamePlayTB> hud = UIGamePlayTB::Instance()) hud->Initialize(*this);
  ReloadGameSpeed();
  if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->PlayMusic(AudioTag::MUSIC_ARENA);
  TellAll(GetAliveHeroes(), [](BaseUnitTB& unit) { unit.ReloadStats(); });  // now with what allies give each other
  relic.Initialize(GetRelicBattleData());
  TellAll(GetAliveHeroes(), [](BaseUnitTB& unit) { unit.OnInitModeDone(); });
  relic.OnBeginBattle();
  Start(Fight());
}

// ---- rounds and turns
Routine BaseModeTB::Fight() {
  while (!IsFieldInSight()) co_await NextFrame();  // else the first blow falls in the dark
  CheckAliveHeroes();
  while (!isEndGame) {
    BeginNewRound();
    CheckAliveHeroes();  // a relic may have struck down the last ones
    for (heroIndex = 0; heroIndex < sortedHeroBySpeed.size() && !isEndGame; ++heroIndex)
      co_await PlayTurn(sortedHeroBySpeed[heroIndex]);
    if (isEndGame) co_return;
    relic.OnEndRound(roundIndex);
    TellAll(GetAliveHeroes(), [](BaseUnitTB& unit) { unit.OnEndRound(); });
    co_await Seconds(kBetweenRounds);
    CheckAliveHeroes();
    if (IsMaxTurn()) EndGame(false);
  }
}

void BaseModeTB::BeginNewRound() {
  relic.OnBeginRound(roundIndex);
  TellAll(GetAllHeroes(), [](BaseUnitTB& unit) { unit.OnBeginNewRound(); });
  sortedHeroBySpeed = Highest(GetAllHeroes(), 2 * TeamDataTB::kPlaces, &Stats::speedTB);
  DebugCustom::Log("[Speed] " + NamesIn(sortedHeroBySpeed));
  ++roundIndex;
  if (const Ref<UIGamePlayTB> hud = UIGamePlayTB::Instance()) hud->UpdateRound(roundIndex);
  CheckTurnDeathMatch();
  DebugCustom::LogFormat("[BEGIN TURN {0}]", roundIndex + 1);
}

void BaseModeTB::CheckTurnDeathMatch() {
  if (roundIndex < kFirstDeadlyRound) return;
  countDeathMatchBuffs = roundIndex - kFirstDeadlyRound + 1;
  DebugCustom::LogFormat("[DeathMatchBuff] Count={0}", countDeathMatchBuffs);
  TellAll(GetAliveHeroes(), [](BaseUnitTB& unit) { unit.ReloadStats(); });
}

std::string BaseModeTB::TellRounds() const {
  return Localize("The fastest act first. A golden ring shows whose turn it is.") + "\n" +
         Localize("From round {0} on everybody strikes harder and heals less. After round {1} the battle is lost.",
                  kFirstDeadlyRound + 1, Rounds());
}

// However a turn goes, it ends: the stunned miss theirs, errors and what waits for ever are cut short.
Routine BaseModeTB::PlayTurn(Ref<BaseUnitTB> unit) {
  DebugCustom::LogFormat("[Action] index={0}, {1}", heroIndex, unit->object.name);
  TellAll({unit}, [](BaseUnitTB& actor) {
    actor.BeginTurn();
    actor.OnBeginTurn();
  });
  isActing = true;
  const RoutineId action = Start(Act(unit));
  const double begun = Time::now;
  while (isActing && Time::now - begun < kLongestTurn) co_await NextFrame();
  if (isActing) {
    DebugCustom::LogError(Format("The turn of {0} did not end", unit->object.name));
    Stop(action);
    unit->object.SetWorld(map->PlaceOf(unit->isTeamA, unit->slotIndex));
  }
  SetFocusCharacter({});
  co_await Seconds(kBetweenTurns);
  // Whoever may stand up again comes last: what others do now can still strike him down.
  UnitsTB hearers = GetAllHeroes();
  std::ranges::stable_partition(hearers, [](const Ref<BaseUnitTB>& hearer) { return !hearer->MayRevive(); });
  TellAll(hearers, [&](BaseUnitTB& hearer) {
    if (&hearer == unit.Get()) hearer.EndTurn();  // what earlier ones have just put on him loses a turn too
    hearer.OnAHeroEndTurn(*unit);
  });
  CheckAliveHeroes();
}

Routine BaseModeTB::Act(Ref<BaseUnitTB> unit) {
  try {
    co_await unit->TakeTurn();
  } catch (...) {
    LogCaught("turn of " + unit->object.name);
  }
  isActing = false;
}

const BaseUnitTB* BaseModeTB::Actor() const {
  return isActing && heroIndex < sortedHeroBySpeed.size() ? sortedHeroBySpeed[heroIndex].Get() : nullptr;
}

// ---- the end
void BaseModeTB::CheckAliveHeroes() {
  const bool isAnyOfA = !GetAliveHeroes(true).empty(), isAnyOfB = !GetAliveHeroes(false).empty();
  if (!isAnyOfA || !isAnyOfB) EndGame(isAnyOfA);
}

void BaseModeTB::EndGame(bool isTeamAWin) {
  if (std::exchange(isEndGame, true)) return;
  Time::scale = 1;
  TellAll(GetAliveHeroes(isTeamAWin), [](BaseUnitTB& winner) { winner.figure->PlayAnimationCheer(); });
  relic.OnEndBattle();
  Guarded("the end of a battle", [&] { SaveData(isTeamAWin); });
  PostEvent(EventID::EndGameTB, isTeamAWin);
  DebugCustom::LogFormat("EndGame, teamAWin={0}", isTeamAWin ? "True" : "False");
}

// ---- what units hear
UnitsTB BaseModeTB::LastMadeFirst() const {
  UnitsTB units = GetAllHeroes();
  std::ranges::reverse(units);
  return units;
}

void BaseModeTB::OnHeroTakeDamage(const ProcessedAttackDataTB& hit) {
  TellAll(LastMadeFirst(), [&](BaseUnitTB& unit) { unit.OnHeroTakeDamage(hit); });
  relic.OnAHeroTakeDamage(hit);
  relic.ReloadTeamStats();
  PostEvent(EventID::HeroTakeDamageTB, hit);
}

void BaseModeTB::OnHeroDie(const ProcessedAttackDataTB& hit) {
  if (hit.victim->isTeamA && !firstLoss.hero) firstLoss = {hit.victim, roundIndex};
  relic.OnAHeroDie(*hit.victim);
  TellAll(LastMadeFirst(), [&](BaseUnitTB& unit) { unit.OnHeroDie(hit); });
  PostEvent(EventID::HeroDieTB, hit);
}

void BaseModeTB::OnHeroUseUltimate(BaseUnitTB& caster) {
  TellAll(LastMadeFirst(), [&](BaseUnitTB& unit) { unit.OnHeroUseUltimate(caster); });
  relic.OnACastUltimate(caster);
  PostEvent(EventID::HeroUseUltimateTB, caster.battleId);
}

StatsModifiers BaseModeTB::GetModifiers(const BaseUnitTB& unit) const {
  StatsModifiers modifiers = (unit.isTeamA ? modifiersTeamA : modifiersTeamB) + relic.GetModifiers(unit);
  if (countDeathMatchBuffs == 0) return modifiers;
  const float count = float(countDeathMatchBuffs);
  return modifiers + StatsModifiers{{StatsModifierType::ATTACK_PERCENT_TB, .3f * count},
                                    {StatsModifierType::HEAL_EFFECT_TB, -.6f},
                                    {StatsModifierType::HEAL_RECEIVED_TB, -.25f * count}};
}

void BaseModeTB::SetFocusCharacter(const Ref<BaseUnitTB>& unit) {
  if (unit == focus) return;
  focus = unit;
  const float from = map->shade->tint.a, to = unit ? kShade : 0;
  Animate(map->shade->object, unit ? kDarkeningSeconds : kBrighteningSeconds,
          [shade = map->shade, from, to](float part) { shade->tint.a = from + (to - from) * part; });
}

// ---- who is there
UnitsTB BaseModeTB::GetAllHeroes() const {
  UnitsTB all = unitTeamA;
  all.insert(all.end(), unitTeamB.begin(), unitTeamB.end());
  return all;
}

Ref<BaseUnitTB> BaseModeTB::GetHeroByBattleId(int battleId) const {
  for (const Ref<BaseUnitTB>& unit : GetAllHeroes())
    if (unit->battleId == battleId) return unit;
  DebugCustom::LogError(Format("Not found hero by battle id={0}", battleId));
  return {};
}

UnitsTB BaseModeTB::GetAliveHeroes(bool isTeamA) const { return Alive(isTeamA ? unitTeamA : unitTeamB); }

UnitsTB BaseModeTB::GetRandomAliveHeroes(bool isTeamA, int count) const {
  return RandomOf(GetAliveHeroes(isTeamA), count);
}

UnitsTB BaseModeTB::GetAliveFrontlineHeroes(bool isTeamA) const {
  return Where(GetAliveHeroes(isTeamA), std::mem_fn(&BaseUnitTB::IsFrontline));
}

UnitsTB BaseModeTB::GetAliveBacklineHeroes(bool isTeamA) const {
  return Where(GetAliveHeroes(isTeamA), std::mem_fn(&BaseUnitTB::IsBackline));
}

// ---- by the player
void BaseModeTB::ReloadGameSpeed() {
  if (!isEndGame) Time::scale = User().settings.isX2TurnBased ? 2 : 1;
}

void BaseModeTB::Pause() {
  if (!isEndGame) Time::scale = 0;
}

void BaseModeTB::Replay() {
  Time::scale = 1;
  LoadScene("GameTB");
}

void BaseModeTB::BackToHome() {
  Time::scale = 1;
  LoadScene("Home");
}
