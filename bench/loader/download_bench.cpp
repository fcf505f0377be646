/*
 * Times BreakPointDownload fetching 32 MB over HTTP against libcurl writing the same body to a
 * file. Program starts a server within the benchmark and names the address and the target path for
 * both sides. The measured side must also settle the mailbox and step frames before it learns that
 * the download is done, and that wait is part of its time.
 */
#include <curl/curl.h>

#include <cstdio>
#include <string>

#include "engine/start/bare_driver.h"
#include "loader/download/break_point_download.h"
#include "platform/core/mailbox.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/frame.h"
#include "standin/http/http_server.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr size_t ProgramSize = 32 << 20;

struct Program {
  Program() {
    engine::BareDriver::Create();
    server.Put("/program", std::string(ProgramSize, 'a'));
  }

  // These are initialised from top to bottom: the server must stand before the url asks for its
  // address, and the world before the path asks for the data folder.
  const bench::World world;
  standin::HttpServer server;
  const std::string url = server.Address() + "/program";
  const std::string path = Folders::Instance().data + "/program";
};

// The baseline calls this once after its loop, so the size of the last file tells whether that
// transfer came through whole.
void CheckSize(benchmark::State& state, const Program& program) {
  if (Files::Size(program.path) != ProgramSize) state.SkipWithError("the download has failed");
}

void DownloadFile(benchmark::State& state) {
  const Program program;
  BreakPointDownload download;
  for (auto _ : state) {
    // Without this, each round after the first would find the finished file of the round before at
    // its path.
    Files::Delete(program.path);
    bool isDone = false;
    download.Download(program.url, program.path, {},
                      Action<std::string_view>::Unowned([&](auto) { isDone = true; }), {});
    Mailbox::Instance().Settle();
    // The callback has until the end of the second frame to set isDone; after that the run gives
    // up with an error.
    for (int frame = 0; frame < 2; ++frame) Frame::Step(0.01);
    if (!isDone) return state.SkipWithError("the download has failed");
  }
}

void WriteWhatCurlReads(benchmark::State& state) {
  const Program program;
  for (auto _ : state) {
    std::FILE* file = std::fopen(program.path.c_str(), "wb");
    CURL* request = curl_easy_init();
    curl_easy_setopt(request, CURLOPT_URL, program.url.c_str());
    // With no write function set, libcurl hands the body to fwrite with this pointer, so it must
    // be an open FILE.
    curl_easy_setopt(request, CURLOPT_WRITEDATA, file);
    curl_easy_perform(request);
    curl_easy_cleanup(request);
    // Closing writes out what stdio still holds, so that too lies within the timed round.
    std::fclose(file);
  }
  CheckSize(state, program);
}

const bench::Row DownloadFileRow({.name = "download_file",
                                  .measured = DownloadFile,
                                  .atMost = 1.5,
                                  .baseline = WriteWhatCurlReads,
                                  .baselineText = "libcurl reads 32 MB into a file"});
}  // namespace
