#include "net/messages/pluto.h"

#include <vector>

#include "foundation/crypto/bit_cryto.h"
#include "foundation/crypto/secrets.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "net/messages/msgid_type.h"
#include "platform/core/singleton.h"

namespace {
using platform::Error, platform::Singleton;

constexpr size_t IdLength = sizeof(MSGIDType);

// What all messages share.
struct Attachment {
  std::shared_ptr<EntityDef> currentEntity;
};

std::vector<int16_t> ReadWireKey() {
  constexpr std::string_view Name = "wireKey";
  constexpr size_t EntryCount = 19;
  std::vector<int16_t> key;
  const std::string text = foundation::Secrets::Get(Name);
  for (const std::string_view entry : foundation::Split(text, ',')) {
    const auto number = foundation::TryParseNumber<int16_t>(entry);
    if (!number) throw Error("entry {} of the secret \"{}\" is no 16-bit number", key.size() + 1, Name);
    key.push_back(*number);
  }
  if (key.size() != EntryCount) {
    throw Error("the secret \"{}\" has {} entries in place of {}", Name, key.size(), EntryCount);
  }
  return key;
}

struct Scrambler : BitCryto {
  Scrambler() : BitCryto(ReadWireKey()) {}
};

// Each message begins the key anew.
BitCryto& ScramblerAtStart() {
  auto& scrambler = Singleton<Scrambler>();
  scrambler.Reset();
  return scrambler;
}
}  // namespace

Pluto& Pluto::Decode(std::span<char> body) {
  const std::string_view bytes(body.data(), body.size());
  Pluto& message = net::MessageType::Of(bytes).getDecoder();
  ScramblerAtStart().Decode(body.subspan(IdLength));
  net::MessageReader reader(bytes, IdLength);
  message.DoDecode(reader);
  return message;
}

std::shared_ptr<EntityDef>& Pluto::CurrentEntity() { return Singleton<Attachment>().currentEntity; }

void Pluto::EndPluto(const net::MessageWriter& message, std::string& body) {
  body = message.Bytes();
  ScramblerAtStart().Encode(std::span(body).subspan(IdLength));
}

std::string Pluto::EndPluto(const net::MessageWriter& message) {
  std::string body;
  EndPluto(message, body);
  return body;
}
