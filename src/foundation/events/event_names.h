#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The names on the event bus. A remark gives the arguments; an event without a remark has none.
//   EventDispatcher::TriggerEvent(RPCEvents::Instance().AOIDelEntity, id);

// From the network. A record goes back to its pool right after the trigger: who keeps something copies it.
struct RPCEvents : foundation::Names<RPCEvents> {
  const std::string EntityAttached = Text(179);      // BaseAttachedInfo*
  const std::string EntityCellAttached = Text(180);  // CellAttachedInfo*
  const std::string AOINewEntity = Text(181);        // std::shared_ptr<CellAttachedInfo>, which may be kept
  const std::string AOIDelEntity = Text(182);        // uint32_t entity id
  const std::string BaseLogin = Text(183);           // text address, int32_t port, text token
  const std::string RPCResp = Text(184);             // text method, platform::List of its arguments
  const std::string RPCWait = Text(185);
  const std::string AvatarAttriSync = Text(186);  // AttachedInfo*
  const std::string EntityPosPull = Text(187);
  const std::string EntityPosSync = Text(188);      // CellAttachedInfo*
  const std::string EntityPosTeleport = Text(189);  // CellAttachedInfo*
  const std::string OtherAttriSync = Text(190);     // AttachedInfo*
  const std::string OtherEntityPosPull = Text(191);
  const std::string OtherEntityPosSync = Text(192);      // CellAttachedInfo*
  const std::string OtherEntityPosTeleport = Text(193);  // CellAttachedInfo*
  const std::string Login = Text(194);                   // LoginResult
  const std::string ReConnectKey = Text(195);            // text key
  const std::string ReConnectResp = Text(196);           // int32_t error, uint32_t received count
  const std::string ReConnectRejected = Text(197);
  const std::string ReConnectFailed = Text(198);
  const std::string ReConnectSucceeded = Text(199);
  const std::string ReConnectRefuse = Text(200);
  const std::string DefuseLogin = Text(201);
  const std::string CheckDef = Text(202);  // DefCheckResult
  const std::string NetStatusEventClose = Text(203);
  const std::string NetStatusEventBegin = Text(204);
  const std::string NetStatusEventEnd = Text(205);
  const std::string NetStatus = Text(206);  // text status
  const std::string AddMD5Content = Text(207);
  const std::string GetContentMD5 = Text(208);
};

// From fingers and the mouse.
struct TouchEvents : foundation::Names<TouchEvents> {
  const std::string ON_TOUCH_ENTITY = Text(549);         // uint32_t entity id
  const std::string ON_DOUBLE_TOUCH_ENTITY = Text(550);  // uint32_t entity id
  const std::string ON_TOUCH_SCREEN = Text(551);         // Vector3 on the screen
  const std::string ON_TOUCH_TERRAIN = Text(552);        // Vector3 in the world
  const std::string ON_TOUCH_BLANK_SPACE = Text(553);
  const std::string ON_DOUBLE_TOUCH_BLANK_SPACE = Text(554);
  const std::string ON_DRAW_UP = Text(555);
  const std::string ON_DRAW_DOWN = Text(556);
  const std::string ON_SLIDE_UP = "TouchEvents_ON_SLIDE_UP";      // Vector3 on the screen, where it ends
  const std::string ON_SLIDE_DOWN = "TouchEvents_ON_SLIDE_DOWN";  // Vector3 on the screen, where it ends
};

// From lists that have another length.
struct ListEvents : foundation::Names<ListEvents> {
  const std::string UpdateScrollViewBar = Text(20165);
};

// From the volumes of a scene, when anything comes into one.
struct SceneEvents : foundation::Names<SceneEvents> {
  const std::string TriggerSceneWaitingArea = Text(20098);  // text name of the volume
  const std::string DynamicViewSwitch = Text(11223);        // text name of the volume and the view
};

// From the camera manager.
struct CameraEvents : foundation::Names<CameraEvents> {
  const std::string ON_MAIN_CAMERA_LOADED = Text(538);
  const std::string HIDE_MAIN_CAMERA = Text(539);
  const std::string SHOW_MAIN_CAMERA = Text(540);
};

// From the watch on the screen's size.
struct ScreenEvents : foundation::Names<ScreenEvents> {
  const std::string ON_SCREEN_RESIZE = Text(548);  // float new scale
};

// From the voice chat.
struct ChatEvents : foundation::Names<ChatEvents> {
  const std::string SDK_START_TALK = Text(541);
  const std::string SDK_END_TALK = Text(542);          // text, int32_t: the two parts of the SDK's message
  const std::string SDK_TALK_ERROR = Text(543);        // text error id
  const std::string SDK_VOICE_MESSAGE = Text(544);     // text message
  const std::string SDK_VOICE_VOLUME = Text(545);      // int32_t volume
  const std::string SDK_START_PLAY_VOICE = Text(546);  // text path of the voice file
  const std::string SDK_PLAY_VOICE_ERROR = Text(547);  // text error id
};
