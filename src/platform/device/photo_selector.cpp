#include "platform/device/photo_selector.h"
#include "engine/app/application.h"
#include "engine/object/component_type.h"
#include "engine/object/guard.h"
#include "engine/time/local_clock.h"
#include "foundation/files/file_util.h"
#include "foundation/log/log_channels.h"
#include "platform/native/t_native_calls.h"

COMPONENT(PhotoSelector, Component, (), (OnSuccess, OnError))

std::string PhotoSelector::GetFileName() {
    constexpr char FILENAME_PREFIX[] = "IMG_";
    constexpr int64_t Year1601 = 504911232000000000; // from where files count their time
    return FILENAME_PREFIX + ("_" + std::to_string(LocalClock::Now().ticks - Year1601)) + ".png";
}

std::string PhotoSelector::GetFullPath(std::string path) {
    return path.empty() ? Application::DataFolder() + "/" + GetFileName() : path;
}

void PhotoSelector::StartCamera(PictureHandler pictureHandler) {
    this->pictureHandler = std::move(pictureHandler);
    TNativeCalls::TakePhoto(object, GetFullPath(""));
}

void PhotoSelector::StartAlbum(PictureHandler pictureHandler) {
    this->pictureHandler = std::move(pictureHandler);
    TNativeCalls::SelectPhoto(object, GetFullPath(""));
}

void PhotoSelector::OnSuccess(std::string filePath) {
    LCon::Log("Success : {0}", filePath);
    auto file = FileUtil::GetFileBuffer(filePath);
    if (!file) return;
    Ref<gfx::Image> picture;
    Guard("a photo", [&] { picture = gfx::DecodeImage(*file); });
    if (picture) Call(pictureHandler, picture);
}

void PhotoSelector::OnError(std::string error) { LCon::Log("Error : {0}", error); }
