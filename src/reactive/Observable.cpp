/*
 * Turns a task's end or a token's cancelling into one Unit and completion, and logs the errors of
 * streams whose subscribers gave no end handler.
 */
#include "reactive/Observable.h"

void LogFailure(const std::exception_ptr& error)
{
    if (!error)
        return;
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
    } catch (...) {
        LogCurrentException();
    }
}

Observable<Unit> EndOf(const Task<>& task)
{
    return MakeObservable<Unit>([task](const Ref<Subscriber<Unit>>& out) {
        out->AddFeed(task.OnEnd([out] {
            out->Next({});
            out->End();
        }));
    });
}

Observable<Unit> EndOf(const CancelToken& token)
{
    // A token that can never fire gives the silent stream: its subscribers hear neither a value
    // nor completion.
    if (!token.CanBeCancelled())
        return {};
    return MakeObservable<Unit>([token](const Ref<Subscriber<Unit>>& out) {
        out->AddFeed(token.OnCancel([out] {
            out->Next({});
            out->End();
        }));
    });
}
