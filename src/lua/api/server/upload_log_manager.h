#pragma once

#include <string>
#include <vector>

#include "foundation/text/a10001.h"

// What the scripts report of this client.
class UploadLogManager : foundation::Names<UploadLogManager> {
 public:
  static const UploadLogManager& GetInstance() { return Instance(); }

  // Tells the game server of the device.
  void UploadInfo() const;
  // Tells the operator of one event: key, value, key, value.
  void UploadLog(const std::vector<std::string>& data) const;

 private:
  const std::string upload_client_info = Text(11184);  // the call to the server
};
