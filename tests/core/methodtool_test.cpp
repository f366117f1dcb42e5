/*
 * Checks that scene objects are created under the root or a given parent, and that destroying a
 * parent removes its child too.
 */
#include "core/ui/methodtool.h"

#include <gtest/gtest.h>

#include "support/support.h"

namespace {

TEST(MethodExeTool, MakesAndDestroysSceneObjects) {
    Scene::open(u"test"_s);
    SceneObject top = MethodExeTool::InstantiateItem(u"UI/Prefabs/TipPanel"_s);
    SceneObject below = MethodExeTool::InstantiateItem(u"UI/Prefabs/TipPanel"_s, top);
    EXPECT_EQ(top.parent(), Scene::root());
    EXPECT_EQ(below.parent(), top);
    EXPECT_FALSE(MethodExeTool::InstantiateItem(u"UI/None"_s));
    MethodExeTool::Destroy(top);
    // Destroy takes effect at the next frame, so the handles are checked after a tick.
    tick();
    EXPECT_FALSE(top || below);
}

}  // namespace
