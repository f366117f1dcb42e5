#pragma once

#include "core/records/json.h"
#include "platform/bundles.h"
#include "platform/scene.h"

// Over the bundle manager: keeps what was loaded, uses clones again, and changes the scene.
namespace ResManager {

struct Res {
    static constexpr int resCount = 30;  // once so many assets are loaded, a change of the scene drops them
    static inline const QString transitionScene = u"ScenesCut"_s;

    // A TemplateAsset, a QImage or a SoundAsset; nullptr when the path stands for no such thing.
    template <class T>
    static std::shared_ptr<const T> Load(const QString& path) {
        AssetRequest request = requestOf(path);
        const T* asset = std::get_if<T>(request.get());
        return asset ? std::shared_ptr<const T>(request, asset) : nullptr;
    }
    static void LoadAsyn(const QString& path, std::function<void(AssetRequest)> completed);

    // A clone that is no longer active is used again, where it stands.
    static SceneObject Instantiate(const TemplateAsset& original, const SceneObject& parent = {});
    static void Destroy(const SceneObject& clone) { clone.setActive(false); }

    // By way of the transition scene; then it calls back with the scene's name.
    static void LoadSceneAsyn(const QString& scene, std::function<void(QString)> completed = {},
                              bool additive = false);
    static void UnloadAssets();
    static void ClearExit();
    static void Exit();

    // Runs the action for the platform that the application runs on, if there is one.
    using Action = std::function<void()>;
    static void Macro(Action editor, Action android, Action windows, Action web);

    static QString ToJson(const Record& record) { return QString::fromUtf8(toJsonText(record)); }
    template <class T>
    static std::optional<T> FromJson(const QString& json) {
        T record;
        return fromJsonText(record, json.toUtf8()) ? std::optional(record) : std::nullopt;
    }

private:
    static AssetRequest requestOf(const QString& path);
};

}  // namespace ResManager
