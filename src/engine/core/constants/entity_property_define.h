#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The attributes of entities, as definitions and scripts spell them. Listeners and setters go by these names.
struct EntityPropertyDefine : foundation::Names<EntityPropertyDefine> {
  const std::string fight_force = Text(477);
  const std::string money_gold = Text(478);
  const std::string money_diamond = Text(479);
  const std::string money_bind_diamond = Text(480);
  const std::string honour = Text(481);
  const std::string money_rune_stone = Text(482);
  const std::string fortress_wood = Text(483);
  const std::string fortress_stone = Text(484);
  const std::string level = Text(11330);
  const std::string energy = Text(11331);
  const std::string exp = Text(11332);
  const std::string name = Text(11333);
  const std::string spirit_level = Text(485);
  const std::string spirit_bless = Text(486);
  const std::string cur_bag_count = Text(487);
  const std::string state_cell = Text(488);
  const std::string max_hp = Text(489);
  const std::string cur_hp = Text(490);
  const std::string max_mp = Text(491);
  const std::string cur_mp = Text(492);
  const std::string max_ep = Text(493);
  const std::string cur_ep = Text(494);
  const std::string speed = Text(11334);
  const std::string base_speed = Text(495);
  const std::string star_spirit_num = Text(496);
  const std::string power = Text(11335);
  const std::string mfg_skill_level = Text(497);
  const std::string mfg_skill_exp = Text(498);
  const std::string mfg_talent = Text(499);
  const std::string auction_ex_grid_cnt = Text(500);
  const std::string accumulated_charge = Text(501);
  const std::string vip_level = Text(502);
  const std::string facade = Text(503);
  const std::string online_time_day = Text(504);
  const std::string guild_id = Text(505);
  const std::string friend_give_count = Text(506);
  const std::string spell_proficient = Text(507);
  const std::string team_follow_num = Text(508);
  const std::string spell_proficient_factor1 = Text(509);
  const std::string spell_proficient_factor2 = Text(510);
  const std::string spell_proficient_factor3 = Text(511);
  const std::string active_point = Text(512);
  const std::string daily_active_point = Text(513);
  const std::string title = Text(11336);
  const std::string achievement_point = Text(514);
  const std::string enter_count = Text(515);
  const std::string lucky_coin = Text(516);
  const std::string ride_id = Text(517);
  const std::string active_ride_id = Text(518);
  const std::string owner_id = Text(519);
  const std::string tutor_value = Text(520);
  const std::string tutor_reward = Text(521);
  const std::string tutor_level = Text(522);
  const std::string duel_rank_show = Text(523);
  const std::string duel_rank_true = Text(524);
  const std::string duel_rank_level = Text(525);
  const std::string duel_match_count = Text(526);
  const std::string auction_want_buy_times = Text(527);
  const std::string anti_addiction = Text(528);
  const std::string addiction_time = Text(529);
  const std::string old_role_status = Text(530);
  const std::string mfg_talent_reset_cnt = Text(531);
  const std::string mfg_talent_had_learn_cnt = Text(532);
  const std::string control_setting_lol_move = Text(533);
  const std::string control_setting_web_player = Text(534);
};
