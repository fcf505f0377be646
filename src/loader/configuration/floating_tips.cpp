#include "loader/configuration/floating_tips.h"

#include <algorithm>

#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/time/timer_heap.h"
#include "loader/download/text_download_mgr.h"
#include "loader/screens/progress_bar.h"
#include "platform/core/singleton.h"
#include "platform/data/xml.h"

namespace loader {
namespace {
using namespace platform;

constexpr int32_t MsPerSecond = 1000;

const std::string& TextOf(const XmlElement& tip, std::string_view tag) {
  const XmlElement* child = tip.FindChild(tag);
  if (!child) throw Error("a tip lacks <{}>", tag);
  return child->text;
}
}  // namespace

FloatingTips& FloatingTips::Instance() { return Singleton<FloatingTips>(); }

void FloatingTips::LoadLoadingFloatTip(std::string_view url) {
  if (url.empty()) return;
  const std::string uniqueUrl = TextDownloadMgr::GetRandomParasUrl(url);
  LoggerHelper::Info("下载文件:{0}[Start]", uniqueUrl);
  TextDownloadMgr::AsyncDownloadString(uniqueUrl, Action<std::string_view>::Of<&FloatingTips::Take>(this));
}

std::vector<FloatingTips::Tip> FloatingTips::Parse(std::string_view xml) {
  const XmlElement root = XmlElement::Parse(xml);
  std::vector<Tip> parsed;
  for (const XmlElement& tip : root.children) {
    const auto seconds = foundation::ParseNumber<int32_t>(TextOf(tip, "lastTime_i"));
    const uint32_t ms = std::clamp(seconds, 0, INT32_MAX / MsPerSecond) * MsPerSecond;
    parsed.push_back({ms, TextOf(tip, "content_s")});
  }
  return parsed;
}

void FloatingTips::Take(std::string_view xml) {
  try {
    tips = Parse(xml);
  } catch (const Error& error) {
    return LoggerHelper::Error("the floating tips are not taken: {0}", error.what());
  }
  if (!isRotating) ShowNextLoadingFloatTip();
}

void FloatingTips::ShowNextLoadingFloatTip() {
  isRotating = !isStop && !tips.empty();
  if (!isRotating) return;
  if (next >= tips.size()) next = 0;
  const Tip& tip = tips[next++];
  ProgressBar::Instance()->UpdateFloatText(tip.text);
  TimerHeap::AddTimer(tip.ms, 0, Action<>::Of<&FloatingTips::ShowNextLoadingFloatTip>(this));
}
}  // namespace loader
