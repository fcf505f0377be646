#include "standin/http/upload_endpoints.h"

#include "foundation/crypto/secrets.h"
#include "platform/net/http_client.h"
#include "platform/net/web_request.h"
#include "support/http_test.h"

namespace standin {
namespace {
using platform::WebRequest;
using testing::ElementsAre, testing::FieldsAre, testing::IsEmpty, testing::Pair;

class StandInUploads : public test::HttpTest {
 protected:
  StandInUploads() {
    foundation::Secrets::Use("downloadKey = 8 bytes!");
    endpoints.emplace(server);
  }

  int Get(std::string_view path) const { return platform::HttpClient::Send({Url(path)}).status; }
  // The text of its answer.
  std::string Post(std::string_view path, const WebRequest::Form& form) const {
    const auto request = WebRequest::PostForm(Url(path), form);
    Finish();
    return std::string(request->GetText());
  }
  std::string PostFragment(std::string_view file, std::string_view content) const {
    return Post("/fulllog", {{"BundleName", "a.b"},
                             {"ServerId", "7"},
                             {"Account", "ann"},
                             {"FileName", std::string(file)},
                             {"Content", std::string(content)}});
  }

  std::optional<UploadEndpoints> endpoints;
};

// docs/servers.md shows this signature.
TEST_F(StandInUploads, KeepErrorsOfARightSignature) {
  WebRequest::Form form = {{"bundleName", "a.b"}, {"playerInfo", "ann & 中"},
                           {"bug", "1+1=%41"},    {"force", "1"},
                           {"time", "17"},        {"verify", "e0ae3f1070d0a6f216a5c2f974f47f5f"}};
  EXPECT_EQ(Post("/uploadlog/common.php", form), "ok");
  EXPECT_THAT(endpoints->TakeErrors(), ElementsAre(FieldsAre("a.b", "ann & 中", "1+1=%41", "1", "17")));

  form[4].second = "18";
  EXPECT_EQ(Post("/uploadlog/common.php", form), "status 400");
  form.pop_back();
  EXPECT_EQ(Post("/uploadlog/common.php", form), "status 400");
  EXPECT_THAT(endpoints->TakeErrors(), IsEmpty());
}

TEST_F(StandInUploads, JoinFragmentsToWholeLogs) {
  const std::string start = std::string(75, '=') + "Start" + std::string(75, '=') + "\n";
  const std::string end = "\n" + std::string(76, '=') + "End" + std::string(76, '=');
  PostFragment("a", start + "given up");
  PostFragment("a", start + "one ");
  PostFragment("b", start + "other");
  EXPECT_THAT(endpoints->TakeLogs(), IsEmpty());
  PostFragment("a", "two" + end.substr(0, 9));
  PostFragment("a", end.substr(9));
  PostFragment("a", "");
  EXPECT_THAT(endpoints->TakeLogs(), ElementsAre(Pair("a", "one two")));
  PostFragment("b", end);
  EXPECT_THAT(endpoints->TakeLogs(), ElementsAre(Pair("b", "other")));
}

TEST_F(StandInUploads, ParseEventsInPathOrQuery) {
  EXPECT_EQ(Get(R"(/events/7/0|%7B"z%23":"1+1%22","a":"\u4E2D%25"%7D)"), 400) << "an open text";
  EXPECT_EQ(Get(R"(/events/7/0|%7B%22z%23%22:"1+1","a":"\u4E2D%25"%7D)"), 200);
  EXPECT_EQ(Get(R"(/events/?log=0|%7B"z":"%26"%7D)"), 200);
  EXPECT_THAT(endpoints->TakeEvents(),
              ElementsAre(FieldsAre("7/0|", ElementsAre(Pair("z#", "1+1"), Pair("a", "中%"))),
                          FieldsAre("?log=0|", ElementsAre(Pair("z", "&")))));
  EXPECT_EQ(Get(R"(/events/0|{"a":"1"}{"b":"2"})"), 400);
  EXPECT_EQ(Get(R"(/events/0|{"a":1})"), 400);
  EXPECT_EQ(Get("/events/"), 400);
}
}  // namespace
}  // namespace standin
