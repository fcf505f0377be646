#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/types/conversion.h"
#include "standin/game/entity.h"
#include "standin/game/message_ids.h"

namespace standin {
// The player's entity and all others in view, as they are now. Each change is sent in the message that tells
// of it. A name or an entity that isn't there raises.
class Scene {
 public:
  using Send = std::function<void(const std::string& body)>;
  using Values = Entity::Values;
  using Parts = Pose::Parts;

  Scene(const Definitions& definitions, Send send);

  // For the next player. Ids don't come again.
  void Clear();
  // Null before the first attach.
  const EntityType* PlayerType() const;

  uint32_t Attach(std::string_view key, std::string_view type, const Values& values, uint32_t dbid);
  void AttachCell(uint32_t id, const Values& values, const Parts& pose);
  void Call(uint32_t id, std::string_view method, const platform::Tail& arguments);

  uint32_t Spawn(std::string_view type, const Values& values, const Parts& pose);
  // Spawns an entity of each type, and announces them in one message.
  std::vector<uint32_t> SpawnAll(const std::vector<std::string>& types, const std::vector<Values>& values,
                                 const std::vector<Parts>& poses);
  void Despawn(uint32_t id);

  // Sets attributes of any entity.
  void Set(uint32_t id, const Values& values);
  void Move(uint32_t id, const Parts& parts);
  void Teleport(uint32_t id, const Parts& parts);
  void Pull(uint32_t id, const platform::Value& x, const platform::Value& y);

  // Sends all that a client has to know which has lost its view.
  void Announce() const;
  // Takes a pose from a client's message, and gives what scripts hear of it: the entity's id, the pose, and
  // of a part its number.
  platform::List Hear(uint16_t message, const platform::List& arguments);

 private:
  Entity& Get(uint32_t id);
  Entity& GetPlayer(uint32_t id);
  Entity& Add(std::string_view type, const Values& values, const Parts& pose);
  // The player's entity has messages of its own, which don't name it.
  ByteWriter Begin(const Entity& entity, to_client::Id own, to_client::Id other) const;
  void SendPose(uint32_t id, const Parts& parts, to_client::Id own, to_client::Id other);
  void SendBatch(const std::vector<uint32_t>& ids) const;

  const Definitions& definitions;
  const Send send;
  std::map<uint32_t, Entity> entities;
  uint32_t playerId = 0;  // 0 for none
  uint32_t nextId;
};
}  // namespace standin
