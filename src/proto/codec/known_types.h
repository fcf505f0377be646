#pragma once

#include <algorithm>
#include <type_traits>

#include "proto/actdata/curve.h"
#include "proto/actdata/serializable_data.h"
#include "proto/codec/map_entry.h"
#include "proto/codec/subtypes.h"
#include "proto/messages/attribute_messages.h"
#include "proto/messages/buff_messages.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/item_messages.h"
#include "proto/messages/space_messages.h"
#include "proto/messages/spell_messages.h"
#include "proto/records/asset_records.h"
#include "proto/records/filter_word.h"
#include "proto/records/local_setting_data.h"
#include "proto/records/resources_info.h"

namespace proto {
template <class... Types> struct TypeList {};

// All that the codec writes and reads. A type's place is its key; keys never travel.
using KnownTypes = TypeList<                             //
    ACTEventAnimationFX,                                 // 0
    ACTEventBeHitSetting,                                // 1
    ACTEventBeHitSoundFX,                                // 2
    ACTEventSoundFX,                                     // 3
    ACTEventStateChange,                                 // 4
    ACTEventTargetDetector,                              // 5
    ACTEventVisualFX,                                    // 6
    ACTEventBeHitVisualFX,                               // 7
    ACTEventTriggerVisualFX,                             // 8
    ACTEventWeaponState,                                 // 9
    ACTEventTracerVisualFX,                              // 10
    ACTEventBulletVisualFX,                              // 11
    ACTEventLaserVisualFX,                               // 12
    ACTEventChangeMaterial,                              // 13
    ACTEventBeHitChangeMaterial,                         // 14
    ACTEventGhostShadow,                                 // 15
    ACTActorMaterial,                                    // 16
    ACTActorMaterials,                                   // 17
    ACTAnimationCurve,                                   // 18
    ACTBeHitBox,                                         // 19
    ACTBeHitSound,                                       // 20
    ACTBullet,                                           // 21
    ACTDataActor,                                        // 22
    ACTDataEquipFaceAnimation,                           // 23
    ACTDataEquipFlow,                                    // 24
    ACTDataEquipment,                                    // 25
    ACTDataEquipmentFX,                                  // 26
    ACTDataEquipParticle,                                // 27
    ACTDataParticlePrefab,                               // 28
    ACTDataSkill,                                        // 29
    ACTDataVisualFX,                                     // 30
    ACTEventBase,                                        // 31
    ACTEventCameraAnimation,                             // 32
    ACTEventFaceAnimationFX,                             // 33
    ACTEventPostEffectFX,                                // 34
    ACTHitSound,                                         // 35
    ACTKeyframe,                                         // 36
    ACTLaser,                                            // 37
    ACTMaterialAnimation,                                // 38
    ACTSerializableData,                                 // 39
    ACTTracer,                                           // 40
    ACTVector2,                                          // 41
    ACTVector3,                                          // 42
    ACTVector4,                                          // 43
    ACTWeaponState,                                      // 44
    PbAddBuff,                                           // 45
    PbAlchemyAssist,                                     // 46
    PbAlchemyAssistCnt,                                  // 47
    PbAlchemyAssistList,                                 // 48
    PbAlchemyInvite,                                     // 49
    PbAttri,                                             // 50
    PbAttriList,                                         // 51
    PbBuff,                                              // 52
    PbBuffHpChange,                                      // 53
    PbBuffList,                                          // 54
    PbCdChangeSpells,                                    // 55
    PbClientAction,                                      // 56
    PbClientActionList,                                  // 57
    PbClientEntity,                                      // 58
    PbClientEntityList,                                  // 59
    PbClientEntityRemove,                                // 60
    PbClientEntityRemoveList,                            // 61
    PbCombatAttri,                                       // 62
    PbCombatAttriList,                                   // 63
    PbItem,                                              // 64
    PbMfgFormulaInfo,                                    // 65
    PbMfgFormulaInfoList,                                // 66
    PbMonsterPartDestroy,                                // 67
    PbOtherSpellAction,                                  // 68
    PbPriceInfo,                                         // 69
    PbPriceList,                                         // 70
    PbSpaceActionEvent,                                  // 71
    PbSpaceActionEventDebug,                             // 72
    PbSpaceActionEventList,                              // 73
    PbSpellAction,                                       // 74
    PbSpellActionOrigin,                                 // 75
    PbSpellCdUnit,                                       // 76
    PbSpellDamageInfo,                                   // 77
    PbSpellDamageUnit,                                   // 78
    PbSpellOtherCastSpellResp,                           // 79
    PbSpellSelfCastSpellResp,                            // 80
    PbSpellTargetResp,                                   // 81
    PbTriggerCountInfo,                                  // 82
    PbTriggerCountList,                                  // 83
    PbWorldBossInfo,                                     // 84
    AssetGroup,                                          // 85
    FatObject,                                           // 86
    VornSpriteInfo,                                      // 87
    VornTextureInfo,                                     // 88
    VornUIBorder,                                        // 89
    VornUIPivot,                                         // 90
    VornUIRect,                                          // 91
    ResourcesInfo,                                       // 92
    LocalSettingData,                                    // 93
    GMDataFilterWord,                                    // 94
    GMDataFilterWordNode,                                // 95
    CombineAssetRecord,                                  // 96
    ReleaseAssetRecord,                                  // 97
    ACTPlaySoundType,                                    // 98
    ACTEquipmentType,                                    // 99
    FaceAnimType,                                        // 100
    ACTVFXLocationType,                                  // 101
    EventType,                                           // 102
    ACTSoundType,                                        // 103
    ACTTargetDetectorType,                               // 104
    ACTTriggerFXType,                                    // 105
    ACTCalcTargetLocation,                               // 106
    ACTVFXConflictType,                                  // 107
    ACTPostEffectType,                                   // 108
    ACTMaterialAnimationType,                            // 109
    MapEntry<IdMap<ACTDataSkill>>,                       // 110
    MapEntry<IdMap<ACTDataActor>>,                       // 111
    MapEntry<IdMap<ACTDataVisualFX>>,                    // 112
    MapEntry<IdMap<ACTDataEquipment>>,                   // 113
    MapEntry<IdMap<ACTDataEquipmentFX>>,                 // 114
    FatObjectType,                                       // 115
    MapEntry<TextMap<std::optional<VornSpriteInfo>>>,    // 116
    MapEntry<TextMap<NullableText>>,                     // 117
    MapEntry<TextMap<std::optional<FatObject>>>,         // 118
    MapEntry<TextMap<std::vector<std::string>>>,         // 119
    MapEntry<TextMap<std::optional<VornTextureInfo>>>>;  // 120

template <class T, class... Types> constexpr int PlaceIn(TypeList<Types...>) {
  constexpr bool IsIt[] = {std::is_same_v<T, Types>...};
  return std::ranges::find(IsIt, true) - IsIt;
}
// The key of a type; for an unknown type, the first number that is no key.
template <class T> constexpr int KeyOf = PlaceIn<T>(KnownTypes());
}  // namespace proto
