#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/Routine.h"

#include <atomic>
#include <memory>
#include <string>

namespace Engine {

// A question on its way over the network. Copies mean the same request; it goes on when nobody holds it any more.
// Replies have an `Error`, empty on success.
template <class Reply> class Request {
public:
    struct State {
        bool Done = false;
        std::atomic<bool> Cancelled = false;
        Reply Result;
        Signal<const Reply&> Completed;
    };

    Request() : m_State(std::make_shared<State>()) {}

    bool IsDone() const { return m_State->Done; }
    const Reply& Result() const { return m_State->Result; } // empty until it's done

    // Called in a later frame than the request, whatever the outcome; at once when it's already done. Without an owner
    // it is always called.
    void OnComplete(const Tracked* owner, std::function<void(const Reply&)> callback) const {
        if (!IsDone())
            m_State->Completed.Add(owner, std::move(callback));
        else if (!m_State->Cancelled)
            Guard("reply", [&] { callback(Result()); });
    }

    // The callbacks are dropped; a routine that waits goes on and finds an error.
    void Cancel() const {
        if (IsDone()) return;
        m_State->Cancelled = true;
        m_State->Completed.RemoveAll();
        m_State->Result.Error = "cancelled";
        m_State->Done = true;
    }

    // By the clients.
    bool IsCancelled() const { return m_State->Cancelled; } // from any thread
    void Finish(Reply reply) const {
        if (IsDone()) return;
        m_State->Result = std::move(reply);
        m_State->Done = true;
        m_State->Completed.Raise(m_State->Result);
        m_State->Completed.RemoveAll();
    }

private:
    std::shared_ptr<State> m_State;
};

// co_await Ended(request);
template <class Reply> Wait Ended(const Request<Reply>& request) {
    const auto done = [request] { return request.IsDone(); };
    return Until(done);
}

} // namespace Engine
