/*
 * Finds the name, decoder and flags of a message by its id. `Types` has one row for each known
 * message, and `Places`, computed at compile time, points from the id to the row, so a lookup is
 * one comparison and one array access. An id without a row leads to `Unknown`, so `Of` gives a
 * valid reference for any number. The rows hold functions that fetch decoders, not the decoders
 * themselves.
 */
#include "net/messages/msgid_type.h"

#include <array>

#include "net/codec/bit_converter_extend.h"
#include "net/messages/arrival_messages.h"
#include "net/messages/login_messages.h"
#include "net/messages/not_implemented_pluto.h"
#include "net/messages/rpc_call_pluto.h"
#include "net/messages/sync_messages.h"
#include "platform/core/singleton.h"

namespace net {
namespace {
// A plain function pointer can stand in a `constexpr` table, where the decoder object could not.
// Rows with the same class share one object, whose members carry over from message to message.
template <class T> Pluto& DecodeAs() { return platform::Singleton<T>(); }

// Its id is 0, not the one that was asked for, so a caller that wants to report the number must
// keep it.
constexpr MessageType Unknown{MSGIDType(), "", DecodeAs<NotImplementedPluto>};

// The name is spelled from the enumerator itself, so the two cannot drift apart. Flags follow as
// designated initializers, in the order of their declaration: `.isCounted` before `.isSecret`. The
// `##` removes the comma when there are none.
#define MESSAGE(member, decoder, ...) \
  { .id = MSGIDType::member, .name = #member, .getDecoder = DecodeAs<decoder>, ##__VA_ARGS__ }

// Flags that a row does not name keep the defaults of `MessageType`. If two rows had the same id,
// the later one would win in `Places`.
constexpr MessageType Types[] = {
    MESSAGE(MSGID_CLIENT_LOGIN_RESP, LoginPluto),
    MESSAGE(MSGID_CLIENT_NOTIFY_ATTACH_BASEAPP, BaseLoginPluto, .isSecret = true),
    MESSAGE(MSGID_CLIENT_ENTITY_ATTACHED, EntityAttachedPluto, .isCounted = false, .isSecret = true),
    MESSAGE(MSGID_CLIENT_AVATAR_ATTRI_SYNC, AvatarAttriSyncPluto, .isCounted = false),
    MESSAGE(MSGID_CLIENT_RPC_RESP, RpcCallPluto),
    MESSAGE(MSGID_CLIENT_ENTITY_POS_SYNC, EntityPosSyncPluto),
    MESSAGE(MSGID_CLIENT_AOI_ENTITIES, AOIEntitiesPluto, .isCounted = false),
    MESSAGE(MSGID_CLIENT_AOI_NEW_ENTITY, AOINewEntityPluto, .isCounted = false),
    MESSAGE(MSGID_CLIENT_ENTITY_CELL_ATTACHED, EntityCellAttachedPluto, .isCounted = false),
    MESSAGE(MSGID_CLIENT_OTHER_ENTITY_ATTRI_SYNC, OtherAttriSyncPluto, .isCounted = false),
    MESSAGE(MSGID_CLIENT_OTHER_ENTITY_POS_SYNC, OtherEntityPosSyncPluto, .isCounted = false),
    MESSAGE(CLIENT_OTHER_ENTITY_MOVE_REQ, NotImplementedPluto),
    MESSAGE(MSGID_CLIENT_AOI_DEL_ENTITY, AOIDelEntityPluto, .isCounted = false),
    MESSAGE(CLIENT_ENTITY_POS_PULL, EntityPosPullPluto),
    MESSAGE(CLIENT_OTHER_ENTITY_POS_PULL, OtherEntityPosPullPluto),
    MESSAGE(MSGID_CLIENT_ENTITY_POS_TELEPORT, EntityPosTeleportPluto),
    MESSAGE(CLIENT_OTHER_ENTITY_TELEPORT, OtherEntityPosTeleportPluto),
    MESSAGE(CLIENT_CHECK_RESP, CheckDefMD5Pluto),
    MESSAGE(MSGID_CLIENT_RELOGIN_RESP, ReConnectPluto, .isCounted = false),
    MESSAGE(MSGID_CLIENT_NOTIFY_MULTILOGIN, DefuseLoginPluto),

    // The client sends these, and decodes none.
    MESSAGE(LOGINAPP_CHECK, NotImplementedPluto),
    MESSAGE(MSGID_LOGINAPP_LOGIN, NotImplementedPluto, .isSecret = true),
    MESSAGE(BASEAPP_CLIENT_LOGIN, NotImplementedPluto, .isSecret = true),
    MESSAGE(BASEAPP_CLIENT_RPCALL, NotImplementedPluto),
    MESSAGE(MSGID_BASEAPP_CLIENT_MOVE_REQ, NotImplementedPluto),
    MESSAGE(BASEAPP_CLIENT_RPC2CELL_VIA_BASE, NotImplementedPluto),
    MESSAGE(MSGID_BASEAPP_CLIENT_OTHERS_MOVE_REQ, NotImplementedPluto),
    MESSAGE(MSGID_BASEAPP_CLIENT_RELOGIN, NotImplementedPluto, .isSecret = true),
    MESSAGE(MSGID_BASEAPP_CLIENT_MOVE_PART_REQ, NotImplementedPluto),
};

#undef MESSAGE

// The place of each id in the table, since each message asks several times. The ids of the table are small.
constexpr auto Places = [] {
  std::array<const MessageType*, static_cast<size_t>(MSGIDType::MAX_CLIENT_MSGID)> places;
  // Comes before the rows are entered, so that the gaps between the ids also point somewhere.
  places.fill(&Unknown);
  // An id at or above the array's size would stop the build here, since a constant expression may
  // not write out of bounds.
  for (const MessageType& type : Types) places[static_cast<size_t>(type.id)] = &type;
  return places;
}();
}  // namespace

const MessageType& MessageType::Of(MSGIDType id) {
  const auto place = static_cast<size_t>(id);
  // An id read from a body can be as high as 65535, so the range is tested before the array is
  // used.
  return place < Places.size() ? *Places[place] : Unknown;
}

const MessageType& MessageType::Of(std::string_view body) {
  return Of(MSGIDType(BitConverterExtend::To<uint16_t>(body, 0)));
}

std::string_view MessageType::WithoutSecret(std::string_view body) {
  constexpr size_t IdLength = sizeof(MSGIDType);
  // The length is tested first, so a body no longer than an id comes back unchanged and is not
  // looked up. The result is a view into the caller's bytes, not a copy.
  return body.size() > IdLength && Of(body).isSecret ? body.substr(0, IdLength) : body;
}
}  // namespace net
