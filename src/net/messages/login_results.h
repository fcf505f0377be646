#pragma once

#include <cstdint>

// The login server's answer to a login.
enum class LoginResult : uint8_t {
  SUCCESS = 0,
  RET_ACCOUNT_PASSWD_NOMATCH = 1,
  NO_SERVICE = 2,
  FORBIDDEN_LOGIN = 3,
  TOO_MUCH = 4,
  TIME_ILLEGAL = 5,
  SIGN_ILLEGAL = 6,
  SERVER_BUSY = 7,
  SDK_VERIFY_FAILED = 8,
  ACCOUNT_ILLEGAL = 9,
  MULTILOGIN = 10,
  INNER_ERR = 11,
  ADDR_NOT_TRUST = 12,
  PLAT_NAME_ERROR = 13,
  PLAT_RETURN_ERROR = 14,
};

// The login server's answer to the question whether its entity definitions are the client's.
enum class DefCheckResult : uint8_t {
  ENUM_LOGIN_CHECK_SUCCESS = 0,
  ENUM_LOGIN_CHECK_ENTITY_DEF_NOMATCH = 1,
  ENUM_LOGIN_CHECK_NO_SERVICE = 2,
};
