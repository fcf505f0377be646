#pragma once

#include "proto/codec/record.h"

// The choices of a login. Those that the loader keeps on the device are `LocalSettings`.
struct LocalSettingData {
  PROTO_RECORD(LocalSettingData);
  PROTO_FIELD(1, proto::NullableText, SelectedCharacter, "");
  PROTO_FIELD(2, int32_t, SelectedServerID);
  PROTO_FIELD(3, proto::NullableText, UserAccount, "");
  PROTO_FIELD(4, proto::NullableText, SelectedServerTemp, "");
  PROTO_FIELD(5, uint64_t, SelectedAvatarDbid);
  PROTO_FIELD(6, std::vector<int32_t>, CreateRoleServerList);  // the servers on which a role was made
};
