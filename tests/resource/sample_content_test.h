#pragma once

#include "support/assets_test.h"
#include "support/sample_assets.h"

namespace test {
// The pool with the assets of the content, through its manifest and out of its loose files.
class SampleContentTest : public AssetsTest {
 protected:
  SampleContentTest() {
    StartSampleAssets();
    Finish();
  }
};
}  // namespace test
