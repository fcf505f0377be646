#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "act/equip/avatar_model_data.h"

// Looks as texts. The servers keep and send them so: "1:101,0,0,7,0,0;11:103,1,1" is cloth 101, painted in
// colour 7, and weapon 103 with its first particles and flow.
struct ModelEquipTools {
  // That of a class, but for what the text names.
  static AvatarModelData CreateAvatarModelData(int32_t vocation, std::string_view equipInfoStr = {});
  // Only what the text names.
  static AvatarModelData CreateNpcModelData(std::string_view equipInfoStr);

  // Changes what the text names. One that is malformed is logged, and counts up to there.
  static void ResetAvatarModelDataByString(AvatarModelData& data, std::string_view equipInfoStr);
  // The whole look. Whoever wants to hide a piece leaves it out.
  static std::string CalculateEquipInfoStr(const AvatarModelData& data);

  // Puts on the cloth as it is, and weapon and wing without particles and flow. All else stays.
  static void ResetActorByAvatarModelData(ACTActor& actor, const AvatarModelData& data);
};
