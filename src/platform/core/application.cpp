/*
 * Notes what the program asks for in one shared record, which `Asked` gives out for reading.
 * Clean-up calls raise a counter there and return a request that has already been handed in.
 */
#include "platform/core/application.h"

#include <utility>

#include "platform/core/singleton.h"

namespace platform {
namespace {
Application::Record& TheRecord() { return Singleton<Application::Record>(); }

std::shared_ptr<Request> CountAndAnswer(int& count) {
  ++count;
  const std::shared_ptr<Request> request = Request::Open();
  request->HandIn();
  return request;
}
}  // namespace

void Application::Quit() { TheRecord().quit = true; }
// Repeats stay: asking twice for one address leaves two entries, in order of the calls.
void Application::OpenUrl(std::string url) { TheRecord().openedUrls.push_back(std::move(url)); }
void Application::OpenFile(std::string path) { TheRecord().openedFiles.push_back(std::move(path)); }

std::shared_ptr<Request> Application::UnloadUnusedAssets() {
  return CountAndAnswer(TheRecord().assetUnloads);
}
std::shared_ptr<Request> Application::CollectGarbage() {
  return CountAndAnswer(TheRecord().garbageCollections);
}

const Application::Record& Application::Asked() { return TheRecord(); }
}  // namespace platform
