#pragma once

// What can't be undone takes two presses. The first one only asks, for some seconds.
class SecondPress
{
public:
    bool IsAsking() const { return _secondsLeft > 0; }
    bool IsMeant() // asks for each press: true for the second
    {
        const bool isSecond = IsAsking();
        _secondsLeft = isSecond ? 0 : SecondsToConfirm;
        return isSecond;
    }
    void TakeBack() { _secondsLeft = 0; }
    void Pass(float seconds) { _secondsLeft -= seconds; }

private:
    static constexpr float SecondsToConfirm = 3;
    float _secondsLeft = 0;
};
