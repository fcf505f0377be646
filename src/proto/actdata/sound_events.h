#pragma once

#include "platform/math/vector.h"
#include "proto/actdata/asset_path.h"
#include "proto/actdata/event_base.h"
#include "proto/codec/record.h"

PROTO_ENUM(ACTSoundType, AttackSound = 0, Roar = 1);

struct ACTHitSound {
  PROTO_RECORD(ACTHitSound);
  PROTO_FIELD(11, float, PlayRate);
  PROTO_FIELD(12, proto::NullableText, Clip_Name);  // the path that is played
  PROTO_FIELD(13, proto::NullableText, ClipPath);   // the path that is preloaded
  PROTO_FIELD(14, float, Volume, 1);

  proto::AssetRef Clip{};
};

// An `ACTHitSound` under a key of its own. With names it is made as `ACTBeHitSound{{.Volume = 2}}`.
struct ACTBeHitSound : ACTHitSound {};

// The caster plays one sound of the list, picked at random.
struct ACTEventSoundFX : proto::EventOfKind<ACTEventSoundFX, EventType::SoundFX> {
  PROTO_RECORD(ACTEventSoundFX);
  PROTO_FIELD(11, std::vector<ACTHitSound>, HitSoundList);
  PROTO_FIELD(12, float, PlayRate);  // the chance, from 0 to 1
  PROTO_FIELD(13, ACTSoundType, actsoundType);

  platform::Vector2 scrollPos;  // an editor's
};

// The target of a hit plays one sound of the list, picked at random.
struct ACTEventBeHitSoundFX : proto::EventOfKind<ACTEventBeHitSoundFX, EventType::BeHitSoundFX> {
  PROTO_RECORD(ACTEventBeHitSoundFX);
  PROTO_FIELD(11, std::vector<ACTBeHitSound>, BeHitSoundList);
  PROTO_FIELD(12, float, PlayRate);

  platform::Vector2 scrollPos;
};
