#include "standin/game/session.h"

#include "standin/game/bytes.h"
#include "standin/game/message_ids.h"

namespace standin {
namespace {
// The client also counts a body that is too short for an id, but sees none in an empty one.
bool IsCountedBody(std::string_view body) {
  return body.size() < 2 ? !body.empty()
                         : to_client::IsCounted(static_cast<uint16_t>(ByteReader(body).Number(2)));
}
}  // namespace

Session::Session(std::shared_ptr<Connection> connection, std::string key)
    : connection(std::move(connection)), key(std::move(key)) {}

void Session::Send(const std::string& body) {
  if (IsCountedBody(body)) counted.push_back(body);
  connection->Send(body);
}

void Session::MoveTo(std::shared_ptr<Connection> newConnection) {
  connection->Close();
  connection = std::move(newConnection);
}

void Session::Replay(uint32_t clientCount) {
  if (clientCount > counted.size())
    throw ProtocolError("the client has counted {} messages of {}", clientCount, counted.size());
  for (size_t place = clientCount; place < counted.size(); ++place) connection->Send(counted[place]);
}
}  // namespace standin
