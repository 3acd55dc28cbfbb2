#pragma once

// Covers the scene while it is being prepared.
class ILoadingOverlay
{
public:
    virtual ~ILoadingOverlay() = default;
    virtual void Hide() = 0;
};
