/*
 * Gives names to ids in the global_params table, for the methods of `global_params_helper` that
 * take an id by name. Each value has to equal the key of its row; the order of the entries has no
 * effect.
 */
#pragma once

#include <cstdint>

// The rows of the table global_params that have a name.
enum class GlobalParamId : int32_t {
  lockTargetDis = 21,
  pointing_arrow_distance = 33,
  boss_board_distance = 50,
  hp_board_time = 51,
  rebound_speed_rate = 89,
  rebound_distance = 90,
  player_running_camera_setting = 320,
  one_vs_one_params = 181,
  one_vs_one_back_params = 186,
  touches_camera_params = 202,
  touches_camera_screen_region = 203,
  mouse_camera_params = 210,
  touches_camera_default_rate = 213,
  touches_camera_back_duration = 214,
  rotate_camera_params = 229,
  lock_two_rotate_rate = 300,
  camera_target = 301,
  camera_h_rotate_params = 302,
  default_camera_h_rotate_params = 303,
  camera_lock_target_time = 305,
  stick_front_angle = 306,
  powerplus_lock_camera_params = 322,
  aiming_camera_params = 323,
  // `global_params_helper` also reads 889, 1045 and 1061 by plain number, so a changed id must be
  // changed there too.
  distance_limit = 889,
  transform_buff = 1045,
  skill_move = 1061,
  boss_monster_types = 1113,
  death_times = 1306,
  special_death_monsters = 1307,
};
