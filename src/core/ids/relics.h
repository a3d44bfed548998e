// The relics of turn-based battles. Their numbers are stored.
#pragma once
#include "core/ids.h"

IDS(RelicID, None, NeverWater, SharpWeapon, ToughShield, Avanger, HeroesNeverDie, SkillfulCasting, AllOutBlow,
    HeavyStrike, TenaciousWill, FullResistance, Wisdom, SharpMind, ToughBody, NimbleMove, SunSigil, MoonSigil,
    ReadyToGo, WarPreparation, WellPrepared, EliteForce, SacrificeStrike, CumulativeFury, BattlefieldSupply,
    RecuperateEnergy, WeatherTheStorm, FirmHeart, Encouragement, VictoriousPursuit, EnemyAhead, Calmness,
    AssaultBreacher, WaterSpear, WaterShield, FlameArmor, FlameSword, LightningDagger, LightningBow, NatureBoots,
    NatureAmulet, Unstoppable, StrongDefence, DeadlyPoision, BlessingWithFire, DeathStare, RopeADope, AbsoluteDefense,
    VictoryMomemtum, LastStand, GrimReaper, CurseOfAnergy, DiffuseGas, TorrentOfEnergy, LightningStorm, HolyHealing,
    RapidCharge, IceAge, TrueStrike, HastyWind)

ENUM(RelicCategory, All, Strength, Agility, Intelligence, Fire, Nature, Thunder, Water, Light, Dark)
