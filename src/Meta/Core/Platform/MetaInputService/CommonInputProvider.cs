using System.Numerics;
using System.Reactive.Concurrency;
using Engine.Input;
using Pexa.Client.Input;

namespace Pexa.Meta.Platform.MetaInputService;

public readonly record struct AxisObserveResult(InputDeviceType InputDeviceType, Vector2 Axis);

public enum StickAxis
{
    Empty,
    Up,
    Right,
    Down,
    Left,
}

/// <summary>Gives the actions of the menus as streams, by key name. Each value tells which type of device was used. If
/// there is no action for a key, the stream completes at once. Times are in seconds of real time, which also pass while
/// the game is paused.</summary>
public interface ICommonInputProvider
{
    IObservable<InputDeviceType> ObserveInputAction(string key);

    /// <summary>Fires when the key is pressed, then after the delay and one interval, and then at each interval until
    /// the key is released.</summary>
    IObservable<InputDeviceType> ObserveInputActionWithRepeat(string key, float clickInitDelay, float clickInterval);

    /// <summary>Fires in each frame in which the stick is held.</summary>
    IObservable<AxisObserveResult> ObserveAxisAction(string key);

    /// <summary>Fires repeatedly for the one direction in which the stick is held. When the stick turns to another
    /// direction, it pauses first.</summary>
    IObservable<AxisObserveResult> ObserveAxisActionWithRepeat(
        string key,
        float clickInitDelay,
        float clickInterval,
        float changeDirectionTimeout
    );

    /// <summary>Returns the name by which the icon of a key's prompt is found; null if the device has no button for
    /// it.</summary>
    string? GetButtonName(string key, InputDeviceType deviceType);
    bool ContainsButtonAction(string key, InputDeviceType deviceType);
    PexaInputControls Controls { get; }

    /// <summary>Whether any key was pressed in this frame.</summary>
    bool IsAnyPressed(bool exceptMouseDelta);
}

public sealed class CommonInputProvider(PexaInputControls controls) : ICommonInputProvider, IDisposable
{
    public PexaInputControls Controls => controls;

    public IObservable<InputDeviceType> ObserveInputAction(string key) => Observe(key, Performed);

    public IObservable<InputDeviceType> ObserveInputActionWithRepeat(
        string key,
        float clickInitDelay,
        float clickInterval
    ) =>
        Observe(
            key,
            action =>
            {
                var canceled = Observable.FromEvent<InputActionContext>(
                    add => action.Canceled += add,
                    remove => action.Canceled -= remove,
                    Immediately
                );
                // The release must be observed before the first press is passed on, because the subscriber may disable
                // the action.
                return Performed(action)
                    .SelectMany(device =>
                        Observable
                            .Return(device)
                            .Concat(
                                Streams
                                    .After(clickInitDelay, unscaled: true)
                                    .SelectMany(_ => Streams.Every(clickInterval, unscaled: true))
                                    .Select(_ => device)
                            )
                            .TakeUntil(canceled)
                    );
            }
        );

    public IObservable<AxisObserveResult> ObserveAxisAction(string key) =>
        Observe(
            key,
            action => Streams.EveryFrame.Where(_ => action.Value != default).Select(_ => Result(action, action.Value))
        );

    public IObservable<AxisObserveResult> ObserveAxisActionWithRepeat(
        string key,
        float clickInitDelay,
        float clickInterval,
        float changeDirectionTimeout
    ) =>
        Observe(
            key,
            action =>
                Observable.Create<AxisObserveResult>(observer =>
                {
                    var direction = StickAxis.Empty;
                    // Prompts subscribe again when the device changes. If a push of the stick has changed it, that push
                    // was already handled.
                    var isPressed = action.IsPressed;
                    var timeToNextStep = clickInitDelay;
                    return Streams.EveryFrame.Subscribe(time =>
                    {
                        if (!action.IsPressed)
                        {
                            direction = StickAxis.Empty;
                            isPressed = false;
                            timeToNextStep = clickInitDelay;
                            return;
                        }
                        var value = action.Value;
                        if (direction == StickAxis.Empty)
                            direction = DirectionOf(value);
                        if (!isPressed)
                            Step();
                        isPressed = true;
                        if ((timeToNextStep -= time.UnscaledDelta) > 0)
                            return;
                        if (HasTurned(direction, value))
                        {
                            direction = StickAxis.Empty;
                            timeToNextStep = changeDirectionTimeout;
                        }
                        else
                        {
                            timeToNextStep = clickInterval;
                            Step();
                        }

                        void Step() =>
                            observer.OnNext(
                                Result(
                                    action,
                                    value
                                        * (
                                            direction is StickAxis.Right or StickAxis.Left
                                                ? Vector2.UnitX
                                                : Vector2.UnitY
                                        )
                                )
                            );
                    });
                })
        );

    public string? GetButtonName(string key, InputDeviceType deviceType) =>
        BindingOf(key, deviceType)?.DisplayText.Replace("/", "").Replace(" ", "");

    public bool ContainsButtonAction(string key, InputDeviceType deviceType) => BindingOf(key, deviceType) != null;

    public bool IsAnyPressed(bool exceptMouseDelta) =>
        controls.Any(action =>
            action.WasPressed && !(exceptMouseDelta && action.Bindings is [{ DisplayText: "Delta" }, ..])
        );

    public void Dispose() => controls.Dispose();

    static IScheduler Immediately => ImmediateScheduler.Instance;

    IObservable<T> Observe<T>(string key, Func<InputAction, IObservable<T>> stream) =>
        ActionOf(key) is { } action ? stream(action) : Observable.Empty<T>();

    static IObservable<InputDeviceType> Performed(InputAction action) =>
        Observable
            .FromEvent<InputActionContext>(
                add => action.Performed += add,
                remove => action.Performed -= remove,
                Immediately
            )
            .Select(context => InputDeviceTypeHelper.GetInputTypeByDevice(context.Control.Device));

    static AxisObserveResult Result(InputAction action, Vector2 axis) =>
        new(InputDeviceTypeHelper.GetInputTypeByDevice(action.ActiveControl?.Device), axis);

    static StickAxis DirectionOf(Vector2 value) =>
        MathF.Abs(value.X) > MathF.Abs(value.Y)
            ? value.X > 0
                ? StickAxis.Right
                : StickAxis.Left
            : value.Y > 0
                ? StickAxis.Up
                : StickAxis.Down;

    /// <summary>Whether the stick has turned to another direction. Exactly between two directions, the old one is
    /// kept.</summary>
    static bool HasTurned(StickAxis direction, Vector2 value) =>
        direction switch
        {
            StickAxis.Up => value.Y < MathF.Abs(value.X),
            StickAxis.Down => -value.Y < MathF.Abs(value.X),
            StickAxis.Right => value.X < MathF.Abs(value.Y),
            _ => -value.X < MathF.Abs(value.Y),
        };

    InputBinding? BindingOf(string key, InputDeviceType deviceType) =>
        deviceType switch
        {
            InputDeviceType.NotSupported => null,
            InputDeviceType.KeyboardMouse => ActionOf(key)?.BindingIn(nameof(UiControlScheme.KeyboardMouse)),
            InputDeviceType.Xbox or InputDeviceType.PlayStation => ActionOf(key)
                ?.BindingIn(nameof(UiControlScheme.Gamepad)),
            _ => throw new ArgumentOutOfRangeException(nameof(deviceType)),
        };

    InputAction? ActionOf(string key)
    {
        if (key.IsEmptyKeyCommand())
            return null;
        var action = controls.FindAction(key);
        if (action == null)
            Log.Error($"[PromptButton] There is no action for key {key}");
        return action;
    }
}
