#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// A place on the screen that something takes for a while.
class UISlotBase : public Component {
public:
    Signal<> OnHideCallBack;

    void Show() {
        if (m_State == State::Shown) return;
        m_State = State::Shown;
        OnShow();
    }
    void Hide() {
        if (m_State == State::Hidden) return;
        m_State = State::Hidden;
        OnHideCallBack.Raise();
        OnHide();
    }
    bool IsShow() const { return m_State == State::Shown; }

protected:
    virtual void OnShow() {}
    virtual void OnHide() {}

private:
    enum class State { New, Shown, Hidden } m_State = State::New;
};
REFLECT_DERIVED(UISlotBase, Component)

template <class T> class UISlot : public UISlotBase {
public:
    Ref<T> Value; // the widget that stands here
};

} // namespace Dusktide
