#include "ui/framework/script/script_scene_object.h"
#include "engine/object/component_type.h"
#include "ui/framework/script/script_manager.h"

COMPONENT(ScriptSceneObject, Component, (), (OnSaveIOSImageSuccess, OnSaveIOSImageFail))

void ScriptSceneObject::OnSaveIOSImageSuccess() { ScriptManager::Call("OnSaveIOSImageSuccess"); }

void ScriptSceneObject::OnSaveIOSImageFail() { ScriptManager::Call("OnSaveIOSImageFail"); }
