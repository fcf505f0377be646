/*
 * Keeps the entities of the game and tells the client of each change to them. A call finds or adds
 * its entity, changes it, writes a message body from the new state and gives that to `send`. Most
 * changes have one message for the player's own entity and another for the rest, and `playerId`
 * decides between them. `Hear` goes the other way and stores the poses that a client reports, so
 * that `Announce` can later describe the scene anew from what is kept here.
 */
#include "standin/game/scene.h"

namespace standin {
namespace {
using platform::Error, platform::List, platform::Value;

constexpr uint32_t FirstId = 524288;  // clients use the ids below for entities of their own

// What begins the arrival of an entity.
void WriteHead(const Entity& entity, ByteWriter& out) {
  out.Number(entity.type->id, 2).Number(entity.id, 4);
  entity.pose.Write(out);
}
}  // namespace

Scene::Scene(const Definitions& definitions, Send send)
    : definitions(definitions), send(std::move(send)), nextId(FirstId) {}

// `nextId` goes on, so an id is never given twice, not even in a later game. A `playerId` of 0
// means none, as real ids begin at `FirstId`.
void Scene::Clear() {
  entities.clear();
  playerId = 0;
}

const EntityType* Scene::PlayerType() const { return playerId ? entities.at(playerId).type : nullptr; }

uint32_t Scene::Attach(std::string_view key, std::string_view type, const Values& values, uint32_t dbid) {
  // The new player is added before the old one goes, so a bad type or value raises while the old
  // one is still there. With no player yet, the erase finds nothing.
  const Entity& player = Add(type, values, {});
  entities.erase(playerId);
  playerId = player.id;
  ByteWriter body;
  body.Number(to_client::Attach, 2).Counted(key).Number(player.type->id, 2).Number(player.id, 4);
  // The attributes come last, as nothing tells their length. The pose isn't sent here;
  // `AttachCell` does that.
  send(body.Number(dbid, 4).Bytes(player.PackAttributes()).bytes);
  return playerId;
}

void Scene::AttachCell(uint32_t id, const Values& values, const Parts& pose) {
  Entity& player = GetPlayer(id);
  // Unlike `Attach`, this sends just the attributes given now. The pose goes out whole, even if
  // only some of its parts were named.
  const std::string attributes = player.Set(values);
  player.pose.Change(pose);
  ByteWriter body;
  body.Number(to_client::CellAttach, 2).Number(id, 4);
  player.pose.Write(body);
  send(body.Bytes(attributes).bytes);
}

void Scene::Call(uint32_t id, std::string_view name, const platform::Tail& arguments) {
  const EntityType& type = *GetPlayer(id).type;
  const Method* method = type.client.Find(name);
  if (!method) throw Error("clients know no call {} of {}", name, type.name);
  // Compared before the loop, which uses one index for both lists. The arguments travel one after
  // another without names or a count, so the client relies on their order and types. One that
  // cannot be written raises before anything is sent.
  if (arguments.size() != method->arguments.size())
    throw Error("{} takes {} arguments, not {}", name, method->arguments.size(), arguments.size());
  ByteWriter body;
  body.Number(to_client::Call, 2).Number(method->id, 2);
  for (size_t place = 0; place < arguments.size(); ++place)
    method->arguments[place]->Write(arguments[place], body);
  send(body.bytes);
}

uint32_t Scene::Spawn(std::string_view type, const Values& values, const Parts& pose) {
  const Entity& entity = Add(type, values, pose);
  ByteWriter body;
  WriteHead(entity, body.Number(to_client::Arrival, 2));
  send(body.Bytes(entity.PackAttributes()).bytes);
  return entity.id;
}

std::vector<uint32_t> Scene::SpawnAll(const std::vector<std::string>& types,
                                      const std::vector<Values>& values, const std::vector<Parts>& poses) {
  std::vector<uint32_t> ids;
  // `types` sets the number of entities. A shorter `values` or `poses` raises through `at`, and
  // what they have beyond that is ignored.
  for (size_t place = 0; place < types.size(); ++place)
    ids.push_back(Add(types[place], values.at(place), poses.at(place)).id);
  SendBatch(ids);
  return ids;
}

void Scene::Despawn(uint32_t id) {
  if (id == playerId) throw Error("the player's own entity cannot go");
  // `Get` raises for an unknown id, so no departure is told of an entity that isn't there.
  entities.erase(Get(id).id);
  send(ByteWriter().Number(to_client::Departure, 2).Number(id, 4).bytes);
}

void Scene::Set(uint32_t id, const Values& values) {
  Entity& entity = Get(id);
  const std::string changed = entity.Set(values);
  send(Begin(entity, to_client::OwnAttributes, to_client::Attributes).Bytes(changed).bytes);
}

void Scene::Move(uint32_t id, const Parts& parts) {
  SendPose(id, parts, to_client::OwnMove, to_client::Move);
}

void Scene::Teleport(uint32_t id, const Parts& parts) {
  SendPose(id, parts, to_client::OwnTeleport, to_client::Teleport);
}

void Scene::Pull(uint32_t id, const Value& x, const Value& y) {
  // The kept pose stays as it is; it changes when the client reports a move. The distances are
  // written as they are given, without the change of units that a pose gets.
  ByteWriter body = Begin(Get(id), to_client::OwnPull, to_client::Pull);
  for (const Value& distance : {x, y}) WireType::Get("INT16").Write(distance, body);
  send(body.bytes);
}

void Scene::Announce() const {
  if (!playerId) return;
  const Entity& player = entities.at(playerId);
  // All the player's attributes go out first, and the others follow in one batch. Nothing is sent
  // without a player, and no batch without others.
  send(Begin(player, to_client::OwnAttributes, to_client::Attributes).Bytes(player.PackAttributes()).bytes);
  std::vector<uint32_t> others;
  for (const auto& [id, entity] : entities) {
    if (id != playerId) others.push_back(id);
  }
  if (!others.empty()) SendBatch(others);
}

List Scene::Hear(uint16_t message, const List& arguments) {
  const bool isOwn = message == to_server::PlayerMove;
  // A move of the player has only the numbers of its pose. Other moves begin with an entity's id,
  // and a `PartMove` has one more number between the id and the pose.
  const std::span numbers = std::span(arguments).subspan(isOwn ? 0 : 1);
  const uint32_t id = isOwn ? playerId : arguments[0].As<uint32_t>();
  // Tests whether the id was ever given, not whether the entity is still there: a client may move
  // one before it hears of its departure. Without a player, the id of a `PlayerMove` is 0 and
  // raises here.
  if (id < FirstId || id >= nextId) throw ProtocolError("it moves entity {}, which there never was", id);
  if (message == to_server::PartMove) {
    // A part's pose is only told to the listener, with the number that came in front of it. The
    // entity's own pose stays.
    Pose part;
    part.Take(numbers.subspan(1));
    return {id, part.ToMap(), numbers[0]};
  }
  Pose pose;
  pose.Take(numbers);
  // An entity that has gone meanwhile is passed over, but the listener still hears of the move.
  if (const auto found = entities.find(id); found != entities.end()) found->second.pose = pose;
  return {id, pose.ToMap()};
}

Entity& Scene::Get(uint32_t id) {
  const auto found = entities.find(id);
  if (found == entities.end()) throw Error("entity {} isn't there", id);
  return found->second;
}

Entity& Scene::GetPlayer(uint32_t id) {
  // Without a player, an id of 0 passes this test, and then `Get` raises.
  if (id != playerId) throw Error("entity {} isn't the player's", id);
  return Get(id);
}

Entity& Scene::Add(std::string_view type, const Values& values, const Parts& pose) {
  // The entity is finished outside the map, and `nextId` rises only at the end. If the type, a
  // value or the pose raises, neither an entity nor a gap in the ids is left.
  Entity entity(nextId, definitions.Get(type));
  entity.Set(values);
  entity.pose.Change(pose);
  return entities.emplace(nextId++, std::move(entity)).first->second;
}

ByteWriter Scene::Begin(const Entity& entity, to_client::Id own, to_client::Id other) const {
  ByteWriter body;
  // The client knows its own entity by the message's id, so no entity id follows here.
  if (entity.id == playerId) return body.Number(own, 2);
  return body.Number(other, 2).Number(entity.id, 4);
}

void Scene::SendPose(uint32_t id, const Parts& parts, to_client::Id own, to_client::Id other) {
  Entity& entity = Get(id);
  // `parts` may name a single coordinate, yet all 15 bytes of the pose are sent: three for the
  // angles and twelve for the position.
  entity.pose.Change(parts);
  ByteWriter body = Begin(entity, own, other);
  entity.pose.Write(body);
  send(body.bytes);
}

// The batch begins with an entity that means nothing to the client.
void Scene::SendBatch(const std::vector<uint32_t>& ids) const {
  ByteWriter body;
  body.Number(to_client::ArrivalOfMany, 2);
  // As long as what `WriteHead` writes: 2 bytes for the type, 4 for the id, 3 for the angles and
  // 12 for the position. The leader has no count in front of it, unlike the entries behind it.
  constexpr size_t LeaderSize = 21;
  body.Bytes(std::string(LeaderSize, '\0'));
  for (const uint32_t id : ids) {
    const Entity& entity = entities.at(id);
    ByteWriter entry;
    WriteHead(entity, entry);
    // Each entry is counted, because its attributes don't show where they end and the next entity
    // begins.
    body.Counted(entry.Bytes(entity.PackAttributes()).bytes);
  }
  send(body.bytes);
}
}  // namespace standin
