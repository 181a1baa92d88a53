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

/// <summary>The controls by key name, as streams that tell which kind of device did it. A key without an action gives a stream that
/// ends at once. Times are seconds that pass also while the game stands still.</summary>
public interface ICommonInputProvider
{
    IObservable<InputDeviceType> ObserveInputAction(string key);

    /// <summary>At the press, after the delay and one interval, and then each interval until it is let go.</summary>
    IObservable<InputDeviceType> ObserveInputActionWithRepeat(string key, float clickInitDelay, float clickInterval);

    /// <summary>In each frame while the stick is held.</summary>
    IObservable<AxisObserveResult> ObserveAxisAction(string key);

    /// <summary>Steps along the one direction in which the stick is held; when that turns, after a pause.</summary>
    IObservable<AxisObserveResult> ObserveAxisActionWithRepeat(
        string key,
        float clickInitDelay,
        float clickInterval,
        float changeDirectionTimeout
    );

    /// <summary>What the icon of its prompt is found by; null when that device has no such button.</summary>
    string? GetButtonName(string key, InputDeviceType deviceType);
    bool ContainsButtonAction(string key, InputDeviceType deviceType);
    PexaInputControls Controls { get; }

    /// <summary>In this frame.</summary>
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
                // The end is listened for before the first press is passed on: whoever gets that may switch the action off.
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
                    // Prompts register anew when the device changes: the push that changed it has made its step already.
                    var isPressed = action.IsPressed;
                    var timer = clickInitDelay;
                    return Streams.EveryFrame.Subscribe(time =>
                    {
                        if (!action.IsPressed)
                        {
                            direction = StickAxis.Empty;
                            isPressed = false;
                            timer = clickInitDelay;
                            return;
                        }
                        var value = action.Value;
                        if (direction == StickAxis.Empty)
                            direction = DirectionOf(value);
                        if (!isPressed)
                            Step();
                        isPressed = true;
                        if ((timer -= time.UnscaledDelta) > 0)
                            return;
                        if (HasTurned(direction, value))
                        {
                            direction = StickAxis.Empty;
                            timer = changeDirectionTimeout;
                        }
                        else
                        {
                            timer = clickInterval;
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

    /// <summary>Exactly between two directions the one before stays.</summary>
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
