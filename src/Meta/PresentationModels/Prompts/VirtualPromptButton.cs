/*
 * Connects keys without an on-screen button to the prompt registry, which passes presses back
 * through HandleInput. In VirtualPromptButton, the first subscriber to a click stream starts
 * watching the holder's availability, which registers or unregisters the key, and the last one to
 * leave unregisters it. A press that passes the device filter and the availability check goes into
 * one shared event, from which each click stream takes its own validated view. The decorative
 * variant uses the same availability signal but only shows or hides its hint.
 */
using System.Numerics;
using System.Reactive.Linq;
using Engine.Reactive;
using Engine.Scenes;
using Kestro.UIBlocker;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Prompts;

/// <summary>
/// A key that triggers something without a button on the screen. The key is registered while somebody observes it, and
/// only while the scene object that it belongs to is visible and not blocked.
/// </summary>
public interface IVirtualPromptButton : IPromptButton
{
    /// <summary>Fires on each press, with the direction of the stick, or zero for a key.</summary>
    IObservable<Vector2> OnClick(Func<bool>? validation = null, bool playSound = true);
    void SetFilter(bool skipKeyboard, bool skipGamepad);
    IObservable<GridNavDirection> OnClickWithDirectionValidation(Func<GridNavDirection, bool> validation);
}

public sealed class VirtualPromptButton : IVirtualPromptButton
{
    public const float DEAD_ZONE = 0.35f;

    readonly ReactiveEvent<Vector2> _onInput = new();
    readonly IObservable<Vector2> _clicks;
    readonly Func<bool> _isAvailable;
    readonly Action? _playClick;
    bool _skipKeyboard,
        _skipGamepad;

    public VirtualPromptButton(
        UiKeyCommand key,
        bool repeatOnHold,
        SceneObject blockableHolder,
        BottomPanelHintInfo? hint,
        Action? playClick,
        IUIBlockerDataProvider blocker,
        IPromptButtonsProvider prompts
    )
    {
        Key = key.ToString();
        BottomPanelHintInfo = hint;
        _playClick = playClick;
        _isAvailable = () => blocker.IsAvailable(blockableHolder);
        // Publish and RefCount let all subscribers share one registration. Using ties the
        // availability subscription to the stream's lifetime, and Finally runs after that
        // subscription is disposed, so a late update cannot register the key again once nobody
        // listens.
        _clicks = Observable
            .Using(
                () =>
                    blocker
                        .ObserveStateUpdate(blockableHolder, prompts)
                        .Subscribe(_ =>
                        {
                            // The key is unregistered first on each update, even if it stays
                            // available, so that a change such as other key icons leads to a fresh
                            // registration and not a second one.
                            prompts.UnregisterButton(this);
                            if (_isAvailable())
                                prompts.TryRegisterButton(this, repeatOnHold);
                        }),
                _ => _onInput
            )
            .Finally(() => prompts.UnregisterButton(this))
            .Publish()
            .RefCount();
    }

    public string Key { get; }
    public BottomPanelHintInfo? BottomPanelHintInfo { get; }

    public void SetFilter(bool skipKeyboard, bool skipGamepad)
    {
        _skipKeyboard = skipKeyboard;
        _skipGamepad = skipGamepad;
    }

    public void HandleInput(InputDeviceType deviceType, Vector2? axis)
    {
        // The filter drops input only; the key stays registered. A device that is neither a
        // gamepad nor KeyboardMouse is never skipped.
        var isSkipped = deviceType.IsGamepad()
            ? _skipGamepad
            : _skipKeyboard && deviceType == InputDeviceType.KeyboardMouse;
        // Availability is checked again at the moment of the press, as it may have changed since
        // the last update.
        if (isSkipped || !_isAvailable())
            return;
        _onInput.Raise(axis ?? default);
    }

    /// <summary>
    /// A press that fails the validation is dropped before the sound. The sound is played per
    /// subscription, so two subscribers with playSound set play it twice for one press.
    /// </summary>
    public IObservable<Vector2> OnClick(Func<bool>? validation = null, bool playSound = true) =>
        _clicks.Where(_ => validation?.Invoke() != false).Do(_ => (playSound ? _playClick : null)?.Invoke());

    /// <summary>
    /// The validation sees the direction and not the raw axis: (0.5, -0.9) arrives as Right, (0.2,
    /// -0.9) as Down, and a plain key, whose axis is zero, as Up. The sound follows only an
    /// accepted direction.
    /// </summary>
    public IObservable<GridNavDirection> OnClickWithDirectionValidation(Func<GridNavDirection, bool> validation) =>
        _clicks
            .Select(axis => VirtualPromptButtonExtension.DirectionOf(axis, DEAD_ZONE))
            .Where(validation)
            .Do(_ => _playClick?.Invoke());
}

/// <summary>A key hint that only shows an icon and triggers nothing.</summary>
public interface IVirtualDecorativePromptButton : IPromptButton
{
    void Enable();
    void Disable();

    /// <summary>Shows the hint while the scene object is visible and not blocked.</summary>
    IDisposable DisplayButton(SceneObject blockableHolder);
}

public sealed class VirtualDecorativePromptButtom(
    DecorativeKey key,
    BottomPanelHintInfo? hint,
    IUIBlockerDataProvider blocker,
    IPromptButtonsProvider prompts
) : IVirtualDecorativePromptButton
{
    public string Key => key.ToString();
    public DecorativeKey DecorativeKey => key;
    public BottomPanelHintInfo? BottomPanelHintInfo => hint;

    public void Enable() => prompts.TryRegisterButton(this, false);

    public void Disable() => prompts.UnregisterButton(this);

    public void HandleInput(InputDeviceType deviceType, Vector2? axis) { }

    /// <summary>
    /// Registers only when availability really changes, since repeated equal values are filtered
    /// out. Disposing the result hides the hint through Finally, so the caller has to keep it for
    /// as long as the hint should show.
    /// </summary>
    public IDisposable DisplayButton(SceneObject blockableHolder) =>
        blocker
            .ObserveStateUpdate(blockableHolder, prompts)
            .Select(_ => blocker.IsAvailable(blockableHolder))
            .DistinctUntilChanged()
            .Finally(Disable)
            .Subscribe(isAvailable =>
            {
                if (isAvailable)
                    Enable();
                else
                    Disable();
            });
}
