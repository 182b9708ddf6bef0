/*
 * Asks the device for a photo and passes the decoded image to the caller. StartCamera and
 * StartAlbum store the handler before the native call, because the answer arrives through
 * OnSuccess or OnError. OnSuccess reads the file and calls the handler if there is an image, while
 * OnError just logs.
 */
#include "platform/device/photo_selector.h"
#include "engine/app/application.h"
#include "engine/object/component_type.h"
#include "engine/object/guard.h"
#include "engine/time/local_clock.h"
#include "foundation/files/file_util.h"
#include "foundation/log/log_channels.h"
#include "platform/native/t_native_calls.h"
#include "ui/framework/widget_manager.h"
#include <filesystem>

COMPONENT(PhotoSelector, Component, (), (OnSuccess, OnError))

std::string PhotoSelector::GetFileName() {
    constexpr char FILENAME_PREFIX[] = "IMG_";
    constexpr int64_t Year1601 = 504911232000000000; // file names contain the time since then
    // The parentheses build a std::string first, as two character arrays can't be added.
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

Ref<gfx::Image> PhotoSelector::Read(const std::string& file) {
    // This is 104,857,600 bytes, and a file of exactly this size is still read.
    constexpr uintmax_t largest = 100 << 20;
    Ref<gfx::Image> picture;
    Guard("a photo", [&] {
        // The size is checked before the file is loaded into memory. The picture is set only when
        // decoding succeeds, so the check for null below covers large files and failed reads
        // alike.
        if (std::filesystem::file_size(file) <= largest)
            picture = gfx::DecodeImage(FileUtil::GetFileBuffer(file).value());
    });
    if (!picture) WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_BadPicture");
    return picture;
}

void PhotoSelector::OnSuccess(std::string filePath) {
    LCon::Log("Success : {0}", filePath);
    if (auto picture = Read(filePath)) Call(pictureHandler, picture);
}

void PhotoSelector::OnError(std::string error) { LCon::Log("Error : {0}", error); }
