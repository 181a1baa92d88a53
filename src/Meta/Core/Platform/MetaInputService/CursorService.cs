using Engine.Input;

namespace Pexa.Meta.Platform.MetaInputService;

public interface ICursorStateProvider
{
    void ForceHideCursor(bool hide);

    /// <summary>Shows the cursor even if it is also forced to be hidden.</summary>
    void ForceShowCursor(bool show);
}

/// <summary>Shows the cursor while the player uses the mouse; for other devices it is hidden and locked. When a desktop
/// simulates a phone, the mouse acts as a finger.</summary>
public sealed class CursorService(IInputDeviceDetector detector, InputDevices devices)
    : ICursorStateProvider,
        IInitializable,
        IDisposable
{
    readonly SingleAssignmentDisposable _subscription = new();
    bool _forceHide,
        _forceShow,
        _isNeededByTool;

    public void Initialize() => _subscription.Disposable = detector.CurrentDeviceType.Subscribe(_ => Apply());

    public void Dispose() => _subscription.Dispose();

    public void ForceHideCursor(bool hide)
    {
        Log.Info($"[Cursor] ForceHideCursor {hide}");
        _forceHide = hide;
        Apply();
    }

    public void ForceShowCursor(bool show)
    {
        Log.Info($"[Cursor] ForceShowCursor {show}");
        _forceShow = show;
        Apply();
    }

    /// <summary>Shows the cursor for a tool that is used with the mouse on top of the game, even if the game hides
    /// it.</summary>
    public void ShowForTool(bool show)
    {
        _isNeededByTool = show;
        Apply();
    }

    void Apply()
    {
        var device = detector.CurrentDeviceType.Value;
        var isFinger = device == InputDeviceType.Touch && detector.ForceMobilePlatform;
        var isNeeded = _forceShow || _isNeededByTool || isFinger;
        devices.MouseIsFinger = isFinger;
        devices.CapturesMouse = !isNeeded && (_forceHide || device != InputDeviceType.KeyboardMouse);
    }
}
