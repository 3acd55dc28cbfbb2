#pragma once
#include "engine/scene/Handle.h"
#include "engine/ui/Text.h"
#include "reactive/Observable.h"

// Fills texts from several sources each, once all have spoken: those of higher priority stand first, empty ones are
// left out. A text without a source is empty.
class TmpMultiplexer
{
public:
    explicit TmpMultiplexer(std::string separator = "\n") : _separator(std::move(separator)) {}

    // The style, if any, is the name of a rich-text style for what this source says.
    void Add(const Observable<std::string>& input, Text* outputText, int priority = 0, const std::string& style = {});
    Disposable SubscribeAll() const; // ends all subscriptions made now
    void Clear() { _outputs.clear(); }

private:
    struct Source {
        int Priority;
        Observable<std::string> Input;
    };
    struct Output {
        Handle<Text> Shown;
        std::vector<Source> Sources; // the highest priority first
    };
    std::string _separator;
    std::vector<Output> _outputs;
};
