using Engine.Input;

namespace Pexa.Meta.Platform.MetaInputService;

public interface ICursorStateProvider
{
    void ForceHideCursor(bool hide);

    /// <summary>Wins over hiding.</summary>
    void ForceShowCursor(bool show);
}

/// <summary>The cursor is there for those who play with the mouse; for the others it is hidden and locked. Where a desktop plays a
/// phone, the mouse is the finger.</summary>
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

    /// <summary>A tool that is used with the mouse lies over the game, whatever that wants.</summary>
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
