/*
 * Add files each source under the text it feeds, and SubscribeAll joins the sources of every text
 * and writes the result. Sources have to be added before SubscribeAll, which only sees those
 * present when it is called.
 */
#include "spare/engine/TmpMultiplexer.h"

#include "base/Text.h"
#include "reactive/Combine.h"

void TmpMultiplexer::Add(const Observable<std::string>& input, Text* outputText, int priority, const std::string& style)
{
    if (!outputText)
        return;
    auto output = std::find_if(_outputs.begin(), _outputs.end(),
                               [&](const Output& one) { return one.Shown.Get() == outputText; });
    // The entry is made even when there is no input, so that SubscribeAll still empties that text.
    if (output == _outputs.end())
        output = _outputs.insert(output, {outputText, {}});
    if (!input)
        return;

    Observable<std::string> source = input.DropRepeats();
    if (!style.empty()) {
        // Empty text stays bare, since tags around nothing would count as words and get a
        // separator.
        source = source.Map([style](const std::string& text) {
            return text.empty() ? text : Format("<style=\"{0}\">{1}</style>", style, text);
        });
    }
    // Stops at the first lower priority, so equal ones keep the order of adding: a new 5 among 5,
    // 0 goes between them.
    const auto place = std::find_if(output->Sources.begin(), output->Sources.end(),
                                    [&](const Source& other) { return other.Priority < priority; });
    // A source that ends without a value would otherwise keep CombineLatest silent for good.
    output->Sources.insert(place, {priority, source.DefaultIfEmpty("")});
}

Disposable TmpMultiplexer::SubscribeAll() const
{
    std::vector<Disposable> all;
    for (const auto& [shown, sources] : _outputs) {
        const auto show = [shown, separator = _separator](const std::vector<std::string>& texts) {
            std::string joined;
            for (const std::string& text : texts) {
                if (!text.empty())
                    joined += (joined.empty() ? "" : separator) + text;
            }
            if (shown)
                shown->Set(joined);
        };
        std::vector<Observable<std::string>> inputs;
        for (const Source& source : sources)
            inputs.push_back(source.Input);
        if (inputs.empty())
            show({});
        else
            all.push_back(CombineLatest(inputs).Subscribe(show));
    }
    return Together(std::move(all));
}
