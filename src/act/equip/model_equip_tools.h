#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "act/equip/avatar_model_data.h"

// Reads and writes looks as texts, which is how servers keep and send them. "1:101,0,0,7,0,0;11:103,1,1" is
// cloth 101, painted in colour 7, and weapon 103 with its first particles and flow. The numbers before ":"
// are `ACTEquipmentType`s.
struct ModelEquipTools {
  // The default look of a vocation, changed by the text.
  static AvatarModelData CreateAvatarModelData(int32_t vocation, std::string_view equipInfoStr = {});
  // A look that wears only what the text names.
  static AvatarModelData CreateNpcModelData(std::string_view equipInfoStr);

  // Changes the parts that the text names. A malformed text is logged, and counts up to its fault.
  static void ResetAvatarModelDataByString(AvatarModelData& data, std::string_view equipInfoStr);
  // Writes all parts. Callers that want to hide a piece take it out of `data` before.
  static std::string CalculateEquipInfoStr(const AvatarModelData& data);

  // Puts on the cloth without its colours, and weapon and wing without particles and flow. All else stays.
  static void ResetActorByAvatarModelData(ACTActor& actor, const AvatarModelData& data);
};
