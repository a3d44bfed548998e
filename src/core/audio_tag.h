// Music and sounds that many places use, by their names in content/sounds/.
#pragma once

struct AudioTag {
  using Name = const char*;
  static constexpr Name MUSIC_HOME = "music_home";
  static constexpr Name MUSIC_BATTLE_1 = "music_battle_1";
  static constexpr Name MUSIC_BATTLE_2 = "music_battle_2";
  static constexpr Name MUSIC_BATTLE_3 = "music_battle_3";
  static constexpr Name MUSIC_ARENA = "music_arena";

  static constexpr Name SFX_CLOSE = "sfx_close";
  static constexpr Name SFX_COLLECT_GOLD = "sfx_collect_gold";
  static constexpr Name SFX_COMPLETE = "sfx_complete";
  static constexpr Name SFX_DOWN_GRADE = "sfx_down_grade";
  static constexpr Name SFX_EQUIP = "sfx_equip_on";
  static constexpr Name SFX_ERROR = "sfx_error";
  static constexpr Name SFX_EVOLVE_SUCCESS = "sfx_evolve_success";
  static constexpr Name SFX_EXPLOSIVE_DEFAULT = "sfx_explosive_default";
  static constexpr Name SFX_FREEZE = "sfx_freeze";
  static constexpr Name SFX_LEVEL_UP = "sfx_level_up";
  static constexpr Name SFX_NOTIFICATION = "sfx_notification";
  static constexpr Name SFX_POWER_UP = "sfx_power_up";
  static constexpr Name SFX_PURCHASE_SUCCESS = "sfx_purchase_success";
  static constexpr Name SFX_RECEIVE_REWARD = "sfx_receive_reward";
  static constexpr Name SFX_SELECT = "sfx_select";
  static constexpr Name SFX_UNEQUIP = "sfx_equip_off";
  static constexpr Name SFX_WIN = "sfx_win";
};
