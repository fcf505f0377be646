#pragma once

#include "net/messages/pluto.h"

// Stands for every id that the client does not decode. Each such message gives two warnings, and the first of
// a run is reported to the operator.
class NotImplementedPluto final : public Pluto {
 public:
  void DoDecode(net::MessageReader& reader) override;
  void HandleData() override;

 private:
  void Report();

  bool isReported = false;
};
