#include "foundation/http/http_utils.h"

#include <atomic>
#include <functional>
#include <memory>

#include "foundation/crypto/base64.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/crypto/rc4_crypto.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/a10001.h"
#include "foundation/text/json_string.h"
#include "foundation/text/text_utils.h"
#include "platform/core/clock.h"
#include "platform/core/pool.h"
#include "platform/data/byte_order_mark.h"
#include "platform/data/utf8.h"
#include "platform/net/http_client.h"

using namespace platform;
using namespace foundation;

namespace {
constexpr int32_t Ok = 200;
constexpr uint32_t WatchdogMs = 15'000;
constexpr std::chrono::seconds Timeout(60);

struct RelayWords : Names<RelayWords> {
  const std::string POST = Text(110037);
  const std::string relay = Text(110038);
  const std::string GET = Text(110039);
  const std::string https = Text(110040);
};

// Makes the text of a body, on the pool thread. It raises if there is none in it.
using Decode = std::function<std::string(std::string body)>;

// One request, for whose outcome the watchdog and the pool thread race.
class Exchange {
 public:
  Exchange(HttpUtils::DoneAction onDone, HttpUtils::FailAction onFail)
      : onDone(std::move(onDone)), onFail(std::move(onFail)) {}

  static void Start(std::shared_ptr<Exchange> exchange, HttpRequest request, Decode decode) {
    exchange->watchdog = TimerHeap::AddTimer(WatchdogMs, 0, Action<>::Unowned([=] { exchange->TimeOut(); }));
    Pool::Run([=] { exchange->Run(request, decode); });
  }

 private:
  enum class Winner { None, Watchdog, Answer };

  void TimeOut() {
    if (Claim(Winner::Watchdog)) onFail(HttpUtils::RequestTimeout);
  }

  void Run(HttpRequest request, const Decode& decode) {
    request.wantsBody = [this](const HttpAnswer& head) { return ClaimForAnswer() && head.status == Ok; };
    try {
      HttpAnswer answer = HttpClient::Send(request);
      if (answer.status != Ok) return Report(onFail, answer.status);
      Report(onDone, decode(std::move(answer.body)));
    } catch (const HttpError& error) {
      // Where no answer came, the watchdog reports.
      if (error.status == 0 || error.kind == HttpError::Kind::Cancelled) return;
      Report(onFail, HttpUtils::RequestTimeout);
    } catch (const std::exception&) {
      Report(onFail, HttpUtils::RequestTimeout);
    }
  }

  template <class Value> void Report(const Action<Value>& callback, std::type_identity_t<Value> value) {
    // Only the main thread may ask whether the callback's target lives.
    if (ClaimForAnswer() && callback != nullptr) DriverHost::Invoke(callback, value);
  }

  // An answer whose status has arrived has won, however long the rest takes.
  bool ClaimForAnswer() {
    if (Claim(Winner::Answer)) TimerHeap::DelTimer(watchdog);
    return winner == Winner::Answer;
  }

  bool Claim(Winner claimant) {
    Winner none = Winner::None;
    return winner.compare_exchange_strong(none, claimant);
  }

  const HttpUtils::DoneAction onDone;
  const HttpUtils::FailAction onFail;
  uint32_t watchdog = TimerHeap::INVALID_ID;
  std::atomic<Winner> winner = Winner::None;
};

HttpRequest RequestFor(std::string_view url, std::string_view secureStart) {
  return {.url = std::string(url),
          .connectTimeout = Timeout,
          .readTimeout = Timeout,
          .useHttp10 = url.starts_with(secureStart)};
}

void Send(std::string_view target, HttpRequest request, Decode decode, HttpUtils::DoneAction onDone,
          HttpUtils::FailAction onFail) {
  try {
    HttpClient::CheckUrl(request.url);
  } catch (const HttpError& error) {
    LoggerHelper::Error("HttpUtils Get error: {0}\n{1}", target, error.what());
    return onFail(HttpUtils::NotAcceptable);
  }
  Exchange::Start(std::make_shared<Exchange>(onDone, onFail), std::move(request), std::move(decode));
}

// The enciphered order stands between the two halves of its key.
std::string RelayBody(const std::string& key, std::string_view url) {
  const RelayWords& words = RelayWords::Instance();
  const std::string order =
      fmt::format(R"([{},{},{},""])", JsonString(words.relay), JsonString(words.GET), JsonString(url));
  return ToBase64(std::string(key).insert(key.size() / 2, RC4Crypto::Encrypt(key, order)));
}

std::string RelayedText(std::string_view key, std::string_view body) {
  std::string text = RC4Crypto::Decrypt(key, FromBase64(Trim(body)));
  if (!IsUtf8(text)) throw Error("the relay's answer is no text");
  return text;
}
}  // namespace

void HttpUtils::Get(std::string_view url, DoneAction onDone, FailAction onFail) {
  Send(url, RequestFor(url, "https"), WithoutByteOrderMark, onDone, onFail);
}

void HttpUtils::GetEx(std::string_view host, std::string_view url, DoneAction onDone, FailAction onFail) {
  const std::string key = MD5Utils::CreateMD5(ToText(WallClock::Ticks(WallClock::LocalNow())));
  HttpRequest request = RequestFor(host, RelayWords::Instance().https);
  request.method = RelayWords::Instance().POST;
  request.body = RelayBody(key, url);
  const auto decode = [key](std::string body) {
    return RelayedText(key, WithoutByteOrderMark(std::move(body)));
  };
  Send(url, std::move(request), decode, onDone, onFail);
}
