#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

namespace standin {
namespace to_client {
enum Id : uint16_t {
  LoginAnswer = 1,
  HandOver = 2,
  Attach = 3,
  OwnAttributes = 4,
  Call = 5,
  OwnMove = 6,
  ArrivalOfMany = 8,
  Arrival = 9,
  CellAttach = 10,
  Attributes = 11,
  Move = 12,
  Departure = 15,
  OwnPull = 16,
  Pull = 17,
  OwnTeleport = 18,
  Teleport = 19,
  CheckAnswer = 20,
  ReloginAnswer = 21,
  SecondLogin = 22,
};

// Whether the client counts them, to tell at a relogin how far it has come. The others tell how things are,
// and it hears that anew.
constexpr bool IsCounted(uint16_t id) {
  constexpr uint16_t Uncounted[] = {Attach,     OwnAttributes, ArrivalOfMany, Arrival,      CellAttach,
                                    Attributes, Move,          Departure,     ReloginAnswer};
  return std::ranges::find(Uncounted, id) == std::end(Uncounted);
}
}  // namespace to_client

namespace to_server {
enum Id : uint16_t {
  Check = 30,
  Login = 31,
  Entry = 32,
  BaseCall = 33,
  PlayerMove = 34,
  CellCall = 35,
  OtherMove = 36,
  Relogin = 37,
  PartMove = 38,
};

constexpr bool IsCall(uint16_t id) { return id == BaseCall || id == CellCall; }
}  // namespace to_server
}  // namespace standin
