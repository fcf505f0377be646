#include "standin/http/media_endpoints.h"

#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <optional>
#include <utility>

#include "foundation/crypto/base64.h"
#include "foundation/crypto/secrets.h"
#include "standin/http/digest.h"
#include "standin/http/form.h"

namespace standin {
namespace {
std::string_view PathOf(std::string_view endpoint) { return endpoint.substr(0, endpoint.find('?')); }
}  // namespace

struct MediaEndpoints::Store {
  using Answer = std::optional<std::string>;

  // As Base64 texts, as they come and go.
  struct Portrait {
    std::string approved, underReview;
    bool isRejected = false;
  };
  // What the client asks about a portrait, as it writes them.
  static constexpr std::string_view OfOwner = "0";

  bool IsUpload(std::string_view signature, std::string_view body) const {
    return signature == Md5(uploadSalt + std::string(body));
  }
  bool IsQuestion(std::string_view signature, std::string_view subject) const {
    return signature == Md5(downloadSalt + std::string(subject));
  }
  std::string VersionOf(const std::string& picture) const { return Md5(uploadSalt + picture); }

  // ---- Voices ----

  std::string Keep(std::string text) {
    const std::string id = fmt::format("v{}", voices.size() + 1);
    voices[id] = std::move(text);
    return id;
  }

  Answer AnswerVoice(const RecordedRequest& request) {
    const std::lock_guard lock(mutex);
    if (const auto put = ReadForm(request.query, {"action", "md5"}); !put.empty()) {
      if (put[0] != "put" || !IsUpload(put[1], request.body)) return std::nullopt;
      return "0," + Keep(request.body);
    }
    const auto get = ReadForm(request.query, {"action", "md5", "chat_id"});
    if (get.empty() || get[0] != "get" || !IsQuestion(get[1], get[2])) return std::nullopt;
    const auto voice = voices.find(get[2]);
    return voice == voices.end() ? "1,no such message" : "0," + voice->second;
  }

  // ---- Portraits ----

  // A status from 1, under review, to 4, none there; then the version.
  std::string Check(const Portrait& photo, bool isOwner) const {
    if (isOwner && photo.isRejected) return "2," + VersionOf(photo.approved);
    if (isOwner && !photo.underReview.empty()) return "1," + VersionOf(photo.underReview);
    if (photo.approved.empty()) return "4";
    return "3," + VersionOf(photo.approved);
  }

  Answer AnswerPhoto(const RecordedRequest& request) {
    const std::lock_guard lock(mutex);
    if (const auto put = ReadForm(request.query, {"action", "md5", "cross_uuid"}); !put.empty()) {
      if (put[0] != "put" || !IsUpload(put[1], request.body)) return std::nullopt;
      Portrait& photo = photos[put[2]];
      photo.underReview = request.body;
      photo.isRejected = false;
      return "0,kept";
    }
    const auto ask = ReadForm(request.query, {"action", "md5", "cross_uuid", "status"});
    if (ask.empty() || !IsQuestion(ask[1], ask[2] + ask[3])) return std::nullopt;
    const Portrait& photo = photos[ask[2]];
    const bool isOwner = ask[3] == OfOwner;
    if (ask[0] == "check") return Check(photo, isOwner);
    if (ask[0] != "get") return std::nullopt;
    const std::string& picture = isOwner ? photo.underReview : photo.approved;
    return picture.empty() ? "1,no such photo" : "0,1," + picture;
  }

  const std::string uploadSalt = foundation::Secrets::Get("mediaUploadSalt");
  const std::string downloadSalt = foundation::Secrets::Get("mediaDownloadSalt");

  mutable std::mutex mutex;
  std::map<std::string, std::string> voices;
  std::map<std::string, Portrait, std::less<>> photos;
};

MediaEndpoints::MediaEndpoints(HttpServer& server) : store(std::make_shared<Store>()) {
  server.Handle(PathOf(Voices), std::bind_front(&Store::AnswerVoice, store));
  server.Handle(PathOf(Photos), std::bind_front(&Store::AnswerPhoto, store));
}

std::string MediaEndpoints::KeepVoice(std::string_view bytes) {
  const std::lock_guard lock(store->mutex);
  return store->Keep(foundation::ToBase64(bytes));
}

std::map<std::string, std::string> MediaEndpoints::GetVoices() const {
  const std::lock_guard lock(store->mutex);
  std::map<std::string, std::string> voices;
  for (const auto& [id, text] : store->voices) voices[id] = foundation::FromBase64(text);
  return voices;
}

void MediaEndpoints::KeepPhoto(std::string_view owner, std::string_view picture) {
  const std::lock_guard lock(store->mutex);
  store->photos[std::string(owner)] = {foundation::ToBase64(picture), {}, false};
}

void MediaEndpoints::Review(std::string_view owner, Verdict verdict) {
  const std::lock_guard lock(store->mutex);
  Store::Portrait& photo = store->photos[std::string(owner)];
  const std::string picture = std::exchange(photo.underReview, {});
  photo.isRejected = verdict == Verdict::Rejected;
  if (!photo.isRejected) photo.approved = picture;
}
}  // namespace standin
