#include "core/ui/baseview.h"

void BaseView::attach(const SceneObject& root) {
    mRoot = root;
    PreInit();
    Frames::instance().add({this, &BaseView::onFrame});
}

void BaseView::PreInit() {
    Log(u"PreInit"_s);
    mRootName = mRoot.name();
    mRoot.fillParent();
}

void BaseView::Init() {
    Log(u"Init"_s);
    InitView();
    InitEvent();
    InitViewData();
}

void BaseView::Hide() {
    Log(u"Hide"_s);
    mRoot.setActive(false);
    Dispose();
}

void BaseView::Dispose() {
    Log(u"Dispose"_s);
    InitViewData();
}

void BaseView::OnRelease() {
    Log(u"OnRelease"_s);
    mRoot.destroy();
}
