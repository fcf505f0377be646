#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "config/xml/xml_data_decoder.h"
#include "support/world_test.h"

namespace test {
using Texts = std::vector<std::string>;

// Hears what the decoder logs: a plain line as it is, the other calls with their name before the text.
class DecoderTest : public WorldTest {
 protected:
  DecoderTest() { XMLDataDecoder::Instance().s_logHelper = sink; }

  Texts TakeHeard() { return std::exchange(sink->lines, {}); }

 private:
  struct Sink final : ILogHelper {
    void BeginSaveLog(std::string_view name) override { lines.push_back("Begin:" + std::string(name)); }
    void Log(std::string_view content) override { lines.emplace_back(content); }
    void LogError(std::string_view content) override { lines.push_back("Error:" + std::string(content)); }
    void EndSaveLog() override { lines.push_back("End"); }

    Texts lines;
  };

  const std::shared_ptr<Sink> sink = std::make_shared<Sink>();
};
}  // namespace test
