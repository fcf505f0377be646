/*
 * Checks the HTTP server used by the other tests: it fills in its address in an .xml file but not
 * in a .txt file, and answers 404 for a folder.
 */
#include "standin/http/http_server.h"

#include "platform/files/files.h"
#include "platform/net/http_client.h"
#include "support/data_path.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::DataPath;
using StandInServer = test::WorldTest;

TEST_F(StandInServer, ServesItsFolderAndNothingAboveIt) {
  Files::MakeFolders(DataPath("site/sub"));
  for (const char* name : {"site/sub/a.xml", "site/a.txt", "secret"})
    Files::Write(DataPath(name), "${address} ${address}");
  standin::HttpServer server(DataPath("site"));
  const auto get = [&](const char* path) { return HttpClient::Send({server.Address() + path}).body; };

  EXPECT_EQ(get("/sub/a.xml?t=1"), server.Address() + " " + server.Address());
  EXPECT_EQ(get("/a.txt"), "${address} ${address}");
  EXPECT_EQ(get("/sub"), "status 404");
  // Decoded, this path would lead to the file secret beside the served folder.
  EXPECT_EQ(get("/..%2Fsecret"), "status 404");
  // The change works on the body about to be sent, cutting it to two characters.
  server.SetFault("/a.txt", {.change = [](std::string& body) { body.resize(2); }});
  EXPECT_EQ(get("/a.txt"), "${");
}
}  // namespace
}  // namespace platform
