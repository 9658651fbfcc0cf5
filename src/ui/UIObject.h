#pragma once

#include "framework/core/KorvaneMonoBehavior.h"

#include <any>

namespace Dusktide {

using namespace Engine;

// A piece of the interface that shows something: an icon, a row, a notice.
class UIObjectBase : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    virtual void Dispose() {
        Release();
        Owner().Destroy();
    }
    virtual void Show() {}
    virtual void Hide() {}
    virtual Routine RunFlowchart() { co_return; } // a notice's whole life, until it disposes itself
};
REFLECT_DERIVED(UIObjectBase, KorvaneFramework::Runtime::KorvaneMonoBehavior)

template <class T> class UIObject : public UIObjectBase {
public:
    T Value{};

    virtual void Init(const T& value, const std::any& userData = {}) {
        (void)userData;
        Value = value;
    }
    virtual void UpdateData(const T& value, const std::any& userData = {}) {
        (void)userData;
        Value = value;
    }
};

} // namespace Dusktide
