#include "foundation/text/small_utilities.h"

#include <cmath>

#include "foundation/text/a10001.h"

namespace CommonUtils {
namespace {
struct Heads : foundation::Names<Heads> {
  const std::string SVR_RPC_ = Text(301);
};
}  // namespace

const std::string& SVR_RPC_HEAD() { return Heads::Instance().SVR_RPC_; }

platform::Vector3 CircleXYByAngle(float angle, platform::Vector3 O, platform::Vector3 A) {
  const float radius = Distance(O, A);
  return {O.x + radius * static_cast<float>(std::cos(double{angle})), A.y,
          O.z + radius * static_cast<float>(std::sin(double{angle}))};
}
}  // namespace CommonUtils
