using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Injection;
using Engine.Reactive;
using Engine.UI;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Prompts;

/// <summary>An action of a menu that is triggered by a key or a gamepad button.</summary>
public interface IPromptButton
{
    string Key { get; }
    DecorativeKey DecorativeKey => DecorativeKey.None;
    BottomPanelHintInfo? BottomPanelHintInfo { get; }

    /// <param name="axis">The direction of the stick; null for a key.</param>
    void HandleInput(InputDeviceType deviceType, Vector2? axis);
}

public interface IPromptButtonsProvider
{
    /// <summary>
    /// Makes a key trigger the button. The newest button that asks for a key gets it. Returns false if the device whose
    /// prompts are shown has no such key.
    /// </summary>
    bool TryRegisterButton(IPromptButton button, bool repeatOnHold);

    /// <summary>
    /// Registers the button like the other overload, and also returns the icon of its key. The icon's model is disposed
    /// when the button is unregistered.
    /// </summary>
    bool TryRegisterButton(
        IPromptButton button,
        [NotNullWhen(true)] out IPromptButtonPresentationModel? model,
        bool repeatOnHold
    );
    void UnregisterButton(IPromptButton button);

    /// <summary>The icon of a key, without registering the button. There is none for touch.</summary>
    IObservable<IPromptButtonPresentationModel> GetDecorativeModel(
        IPromptButton button,
        InputDeviceType type,
        bool black
    );

    /// <summary>The input device whose key icons are shown.</summary>
    IReadOnlyReactiveProperty<InputDeviceType> CurrentUIVisualType { get; }

    /// <summary>The registered buttons, in the order of their registration.</summary>
    IReadOnlyReactiveCollection<IPromptButton> PromptButtons { get; }
}

public sealed class PromptButtonsProvider(
    ICommonInputProvider inputProvider,
    IPromptButtonPresentationModelFactory buttonsFactory,
    IInputDeviceDetector inputDeviceDetector,
    UiControlsSettingsConfig settings,
    UserInterface ui
) : IPromptButtonsProvider, IInitializable, IDisposable
{
    static readonly string[] AxisKeyCommands =
    [
        nameof(UiKeyCommand.LeftStickAxis),
        nameof(UiKeyCommand.RightStickAxis),
    ];

    /// <summary>The keys that mean "go on" (Space and Enter).</summary>
    static readonly string[] GoingOnKeys = [nameof(UiKeyCommand.Continue), nameof(UiKeyCommand.Confirm)];

    /// <summary>
    /// Keys that only move a selection. They work at once in a window that has just opened, since they can't confirm
    /// anything by accident.
    /// </summary>
    static readonly string[] SelectionKeys =
    [
        nameof(UiKeyCommand.LeftSection),
        nameof(UiKeyCommand.RightSection),
        nameof(UiKeyCommand.NavUp),
        nameof(UiKeyCommand.NavDown),
        nameof(UiKeyCommand.NavLeft),
        nameof(UiKeyCommand.NavRight),
        nameof(UiKeyCommand.DPadLeft),
        nameof(UiKeyCommand.DPadRight),
    ];

    readonly Dictionary<string, (IPromptButton button, IDisposable input)> _registeredKeys = [];
    readonly Dictionary<IPromptButton, IPromptButtonPresentationModel> _promptButtonModels = [];
    readonly ReactiveProperty<InputDeviceType> _currentUIVisualType = new(InputDeviceType.KeyboardMouse);
    readonly ReactiveCollection<IPromptButton> _promptButtons = [];
    readonly SingleAssignmentDisposable _updateInputDisposable = new();

    public IReadOnlyReactiveProperty<InputDeviceType> CurrentUIVisualType => _currentUIVisualType;
    public IReadOnlyReactiveCollection<IPromptButton> PromptButtons => _promptButtons;

    public void Initialize() =>
        _updateInputDisposable.Disposable = inputDeviceDetector
            .CurrentDeviceType.Select(_ => 0)
            .Merge(inputDeviceDetector.ConnectedDevices.Counts.Skip(1))
            .DebounceFrames()
            .Subscribe(_ => _currentUIVisualType.Value = GetCurrentUIVisualType());

    /// <summary>
    /// The device in use. While the player touches the screen, the icons of a connected gamepad stay.
    /// </summary>
    InputDeviceType GetCurrentUIVisualType() =>
        inputDeviceDetector
            .ConnectedDevices.Prepend(inputDeviceDetector.CurrentDeviceType.Value)
            .FirstOrDefault(type => type != InputDeviceType.Touch, InputDeviceType.Touch);

    public bool TryRegisterButton(IPromptButton button, bool repeatOnHold)
    {
        if (!IsButtonValid(button))
            return false;
        UnregisterKey(button.Key);
        _registeredKeys[button.Key] = (button, SubscribeToInput(button, repeatOnHold));
        _promptButtons.Add(button);
        return true;
    }

    public bool TryRegisterButton(
        IPromptButton button,
        [NotNullWhen(true)] out IPromptButtonPresentationModel? model,
        bool repeatOnHold
    )
    {
        model = null;
        if (!TryRegisterButton(button, repeatOnHold))
            return false;
        model = buttonsFactory.Create(button.Key, _currentUIVisualType.Value, label: null, black: true);
        _promptButtonModels[button] = model;
        return true;
    }

    public IObservable<IPromptButtonPresentationModel> GetDecorativeModel(
        IPromptButton button,
        InputDeviceType type,
        bool black
    ) =>
        type == InputDeviceType.Touch
            ? Observable.Empty<IPromptButtonPresentationModel>()
            : Observable.Create<IPromptButtonPresentationModel>(observer =>
            {
                var model = buttonsFactory.Create(button.Key, type, label: null, black);
                observer.OnNext(model);
                return model;
            });

    public void UnregisterButton(IPromptButton button)
    {
        if (_promptButtons.Contains(button))
            UnregisterKey(button.Key);
    }

    public void Dispose()
    {
        _currentUIVisualType.Dispose();
        _updateInputDisposable.Dispose();
        foreach (var key in _registeredKeys.Keys.ToArray())
            UnregisterKey(key);
    }

    bool IsButtonValid(IPromptButton button)
    {
        var type = _currentUIVisualType.Value;
        var isDecorative = button.DecorativeKey != DecorativeKey.None;
        if (!isDecorative && button.Key.IsEmptyKeyCommand())
            Log.Info("[PromptButton] Try to register button with empty key");
        else if (type == InputDeviceType.Touch)
            return false;
        else if (isDecorative || inputProvider.ContainsButtonAction(button.Key, type))
            return true;
        else
            Log.Info($"[PromptButton] Skip action for {button.Key} and type {type} ");
        return false;
    }

    IDisposable SubscribeToInput(IPromptButton button, bool repeats)
    {
        var key = button.Key;
        var delay = settings.InitClickRepeatDelay;
        var interval = settings.ClickRepeatInterval;
        if (button.DecorativeKey != DecorativeKey.None)
            return Disposable.Empty;
        if (AxisKeyCommands.Contains(key))
        {
            var stick = repeats
                ? inputProvider.ObserveAxisActionWithRepeat(key, delay, interval, settings.ChangeDirectionTimeout)
                : inputProvider.ObserveAxisAction(key);
            return stick.Subscribe(result => button.HandleInput(result.InputDeviceType, result.Axis));
        }

        var presses = repeats
            ? inputProvider.ObserveInputActionWithRepeat(key, delay, interval)
            : inputProvider.ObserveInputAction(key);
        return presses
            .Where(_ => IsKeyAccepted(key) && !ui.Focus.TakesKey)
            .Subscribe(device => button.HandleInput(device, null));
    }

    bool IsKeyAccepted(string key) =>
        SelectionKeys.Contains(key)
        || (GoingOnKeys.Contains(key) ? ui.PressGuard.HearsGoingOn : ui.PressGuard.HearsOtherKeys);

    void UnregisterKey(string key)
    {
        if (!_registeredKeys.Remove(key, out var registered))
            return;
        registered.input.Dispose();
        if (_promptButtonModels.Remove(registered.button, out var model))
            model.Dispose();
        _promptButtons.Remove(registered.button);
    }
}
