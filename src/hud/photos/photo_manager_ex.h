#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/routine.h"
#include "platform/core/singleton.h"
#include "platform/data/shared_bytes.h"
#include "platform/script/lua_function_ref.h"

// Photos of themselves that players show as their portraits. A new one goes to the photo server, which shows
// it to others once it is approved. The device keeps photos as files; whether one is the latest, the server
// tells by its version.
//
// A player is known by his `cross_uuid`. It comes from other players, too: one that cannot be the name of a
// file is logged, and counts as that of a player without a photo.
class PhotoManagerEx final : public platform::Object {
 public:
  static PhotoManagerEx& Instance() { return platform::Singleton<PhotoManagerEx>(); }
  // Reads the address of the server, and deletes the files that nobody has read for eight days.
  PhotoManagerEx();

  // ---- Portraits ----

  struct Request {
    std::string name;       // the player's cross_uuid
    bool isPlayer = false;  // whether he plays at this device, and so sees his photo before it is approved
    // Gets the handle of the request and the file of the photo, which is empty if there is none. Not called
    // if the portrait can stay as it is.
    platform::Action<int32_t, const platform::SharedBytes&> show;
    platform::LuaFunctionRef loadPhotoCallback;  // called at the end, whatever has come of it
    int32_t handle = 0;
  };

  // What the device has, also if that is out of date. Empty without any.
  platform::SharedBytes FindOnDevice(std::string_view cross_uuid) const;
  // Asks the server, in a later frame: one request begins in each, unless whoever is to show the photo is
  // gone by then. Gives the handle, which is above 0.
  int32_t LoadPhoto(Request request);
  // Drops a request that still waits for its frame. One that has begun goes on.
  void CancelPhoto(int32_t handle);

  // ---- The player's own photo ----

  // Get "CODE,@,MESSAGE,@,FLAG" in a later frame. The code of a failure is 0.
  using Answer = platform::Action<std::string_view>;

  // The player picks a picture, which the SDK crops and saves. It is uploaded, and then the callback gets
  // what the SDK has said.
  void TakePhotoFromSDCard(std::string_view cross_uuid, std::string_view cropSize, Answer callback);
  // The picture is only saved.
  void TakePhotoFromCamera(std::string_view cross_uuid, std::string_view cropSize);
  // Sends a file of the photos' folder. `returnMsg` is what the callback gets after a success.
  void UploadPhoto(std::string cross_uuid, std::string fileName, Answer callback, std::string returnMsg);

 private:
  // What a portrait changes to: a file as for `Request::show`, or nothing if it stays as it is.
  using Change = std::optional<platform::SharedBytes>;
  // Of the two photos that a player may have, the one that counts.
  struct Wanted {
    std::string path;
    std::string version;  // the latest one, as far as it is known
    char status;          // by which requests name it
  };

  void Update();
  platform::Routine<> Serve(Request request);
  platform::Routine<Change> FindChange(std::string name, bool isPlayer);
  platform::Routine<bool> Check(std::string name, bool isPlayer);
  platform::Routine<Change> Download(std::string name, Wanted wanted);
  platform::Routine<std::optional<std::string>> Ask(std::string action, const std::string& name,
                                                    char status) const;
  void KeepVersion(const std::string& name, bool isPlayer, char status, std::string version);
  Wanted FindWanted(const std::string& name, bool isPlayer) const;

  // The host may save the player's next picture at any moment, as the file of the photo under review.
  bool IsPicking() const { return bool(getPhotoComplete); }
  void OnGetPhotoFinished(std::string_view result);
  platform::Routine<> Upload(std::string cross_uuid, std::string fileName, Answer callback,
                             std::string returnMsg) const;
  platform::Routine<std::string> Send(std::string cross_uuid, std::string fileName,
                                      std::string returnMsg) const;

  std::string PathOf(std::string_view name, std::string_view ending) const;
  void ClearFile() const;

  const std::string serverPath;
  const std::string copyUpLoadPhotoFolder;  // with its closing '/'

  int32_t handleMax = 0;
  std::deque<Request> cbQueue;  // until their frames

  // What the server has told last.
  std::map<std::string, std::string> md5Cache;  // the versions of approved photos, by name
  std::string player_vet_md5;                   // that of the player's own photo under review
  char player_recent_status = '0';              // of his own photo

  Answer getPhotoComplete;  // called by the SDK's next answer
};
