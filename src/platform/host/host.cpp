#include "platform/host/host.h"

#include <utility>

#include "platform/core/application.h"
#include "platform/core/device.h"
#include "platform/core/mailbox.h"
#include "platform/host/host_recorder.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene.h"

namespace platform {
namespace {
HostRecorder& Bridge() {
  if (Device::Instance().platform != RuntimePlatform::Android) throw HostError("only Android has a host");
  return HostRecorder::Instance();
}

void Send(std::function<void()> letter) {
  Mailbox::Instance().Send(Mailbox::Kind::HostMessage, std::move(letter));
}
}  // namespace

HostObject HostObject::Activity() { return Class(HostRecorder::Activity); }

HostObject HostObject::Class(std::string_view name) {
  Bridge().CheckClass(name);
  return {name, 0};
}

HostObject HostObject::Construct(std::string_view className, std::vector<HostValue> arguments) {
  Class(className).Invoke(HostRecorder::Constructor, std::move(arguments), Wants::Nothing);
  return {className, Bridge().CountObject()};
}

HostValue HostObject::Invoke(std::string_view method, std::vector<HostValue> arguments, Wants wants) const {
  return Bridge().Take({*this, std::string(method), std::move(arguments)}, wants == Wants::Result);
}

HostValue HostObject::ReadField(std::string_view field) const { return Bridge().GetField(className, field); }

void HostObject::WriteField(std::string_view field, HostValue value) const {
  Bridge().Write(className, field, std::move(value));
}

void Host::SendMessage(std::string object, std::string method, std::optional<std::string> text) {
  Send([object = std::move(object), method = std::move(method), text = std::move(text)] {
    const Ref<SceneObject> receiver = Scenes::Find(object);
    if (!receiver)
      return EngineLog::Error(fmt::format("no object \"{}\" for the message \"{}\"", object, method));
    receiver->Call(method, text ? List{*text} : List());
  });
}

void Host::Pause() {
  Send([] { Frame::TellPause(true); });
}
void Host::Resume() {
  Send([] { Frame::TellPause(false); });
}
void Host::Quit() { Send(Application::Quit); }
}  // namespace platform
