#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/net/socket.h"
#include "standin/game/frame.h"
#include "standin/game/port.h"

namespace standin {
// One client's connection, and all that a script may do to it. Nothing here blocks.
class Connection {
 public:
  // The client's end; null if it is gone.
  using Client = const platform::Socket::State*;

  Connection(int number, Descriptor accepted, const FrameCodec& codec);

  int Number() const { return number; }
  platform::Ports GetPorts() const { return ports; }
  bool IsOpen() const { return bool(descriptor); }
  // What is unread or unsent is lost.
  void Close();

  // Takes what has arrived. It is no longer open once the client has ended it.
  void Receive();
  // In order, also after the end. Raises for a frame that no client writes, or a call out of turn.
  std::optional<Frame> TakeFrame();
  int FrameCount() const { return frameCount; }

  void Send(std::string_view body) { SendRaw(codec.Pack(body)); }
  void SendRaw(std::string_view bytes);
  // All that has been sent goes out in one write.
  void Flush(Client client);

  // Ends the connection behind so many of the bytes that haven't gone out yet; without a count, behind all
  // that are sent.
  void Cut(std::optional<size_t> count);
  // For good: a later call can only make it sooner.
  void StopReading(size_t afterCount) { readable = std::min(readable, afterCount); }
  void DeliverByteByByte() { isBytewise = true; }
  // The connection stays open, but nothing that is sent from now on reaches the client.
  void FallSilent() { isSilent = true; }

  // What is still under way between the two ends; empty if nothing is.
  std::string Awaits(Client client) const;

 private:
  const int number;
  Descriptor descriptor;
  const platform::Ports ports;
  const FrameCodec& codec;

  std::string received;
  size_t takenCount = 0;  // of its bytes
  uint64_t receivedCount = 0;
  size_t readable = SIZE_MAX;
  uint16_t nextSerial = 0;
  int frameCount = 0;

  std::string waiting;  // to be written
  uint64_t writtenCount = 0;
  size_t writable = SIZE_MAX;
  bool isBytewise = false;
  bool isSilent = false;
};
}  // namespace standin
