#include "sdk/android/gotye_status_code.h"

#include <algorithm>

#include "foundation/text/number_text.h"

namespace sdk {
namespace {
constexpr GotyeStatusCode StatusCodes[] = {
    {GotyeStatusCode::Ok, 0},
    {"STATUS_TIMEOUT", 300},
    {"STATUS_VERIFY_FAILED", 301},
    {"STATUS_LOGIN_FAILED", 302},
    {"STATUS_FORCE_LOGOUT", 303},
    {"STATUS_NETWORK_DISCONNECTED", 304},
    {"STATUS_ROOM_NOT_EXISTS", 400},
    {"STATUS_ROOM_FULL", 401},
    {"STATUS_NOT_IN_ROOM", 402},
    {"STATUS_VOICE_SERVER_UNAVAILABLE", 403},
    {"STATUS_ENTER_ROOM_DULPLICATE", 404},
    {"STATUS_FORBIDDEN_SEND_MSG", 500},
    {"STATUS_USER_NOT_EXISTS", 501},
    {"STATUS_SEND_MSG_TO_SELF", 502},
    {"STATUS_REQUEST_MIC_FAILED", 503},
    {"STATUS_VOICE_TIME_UP", 504},
    {"STATUS_VAD_VOICE_TIME_UP", 505},
    {"STATUS_RECORDING_ERROR", 600},
    {"STATUS_PARAME_ERROR", 700},
    {"STATUS_SYSTEM_ERROR", 800},
    {"STATUS_UNKOWN_ERROR", 9999},
};
}  // namespace

std::string GotyeStatusCode::Name(std::string_view result) {
  const auto named = std::ranges::find(StatusCodes, result, &GotyeStatusCode::name);
  if (named != std::end(StatusCodes)) return std::string(result);
  const auto number = foundation::ParseNumber<int32_t>(result);
  const auto numbered = std::ranges::find(StatusCodes, number, &GotyeStatusCode::number);
  return numbered == std::end(StatusCodes) ? std::to_string(number) : std::string(numbered->name);
}
}  // namespace sdk
