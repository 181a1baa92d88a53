/*
 * Steps through an array of sprites and writes each to the Image beside it. OnStart rewinds to the
 * first position; OnFrame then collects unscaled time and advances by step once enough has passed.
 * With loop and no delay the position wraps around. Otherwise leaving the range calls End, which
 * stops playing, raises OnEndAnimation and, for a loop with a delay, schedules a restart that any
 * rewind cancels.
 */
using System.Reactive;
using System.Reactive.Disposables;
using Engine.Reactive;

namespace Kestro.SpriteAtlasPlayer;

using Engine;

/// <summary>Shows sprites one after another on the image of its object, also while the game's time is paused.</summary>
public sealed class SpriteAtlasPlayer : SceneBehaviour
{
    readonly ReactiveEvent<Unit> _onEndAnimation = new(),
        _onRestartAnimation = new();
    readonly SerialDisposable _serialDisposable = new();
    int _currentPosition;
    float _currentTime;

    /// <summary>Range of sprites that are shown. If <see cref="lastFrame"/> is 0 or less, the range ends with the last
    /// sprite.</summary>
    public int firstFrame,
        lastFrame = -1,
        step = 1;
    public Sprite[] sprites = [];
    public bool play = true,
        reverse,
        loop;
    public float delayBeforeRestart,
        speed = 1,
        animationFPS = 30;

    public event Action<Sprite>? onSpriteSwitch;
    public IObservable<Unit> OnEndAnimation => _onEndAnimation;
    public IObservable<Unit> OnRestartAnimation => _onRestartAnimation;

    Image Image =>
        Object.Get<Image>()
        ?? throw new InvalidOperationException($"'{Object}' needs an Image beside its {nameof(SpriteAtlasPlayer)}.");
    int LastPosition => lastFrame <= 0 ? sprites.Length - 1 : Math.Min(lastFrame, sprites.Length - 1);

    /// <summary>Wraps a value into a range, both ends included.</summary>
    public static int Repeat(int from, int to, int value)
    {
        // A remainder in C# keeps the sign of the dividend, hence the added length: Repeat(2, 5,
        // 1) gives 2 + (-1 + 4) % 4 = 5, and Repeat(2, 5, 6) gives 2. With to = from - 1 the
        // length is 0 and the division throws.
        var length = to + 1 - from;
        return from + ((value - from) % length + length) % length;
    }

    /// <summary>
    /// Leaves play unchanged, so after an ended run the caller must set it to true as well.
    /// </summary>
    public void Restart()
    {
        Rewind();
        _onRestartAnimation.Raise(Unit.Default);
    }

    public void ClearSprite() => Image.Sprite = null;

    /// <summary>
    /// Doesn't move the current position, so the next step continues from the old one.
    /// </summary>
    public void SetSpriteFrame(Sprite sprite)
    {
        Image.Sprite = sprite;
        onSpriteSwitch?.Invoke(sprite);
    }

    protected override void OnStart() => Rewind();

    protected override void OnFrame(in FrameTime time)
    {
        // Time is added only if the tests before it pass, so a pause doesn't count. With 30 FPS
        // and speed 2, a step is due after 1/60 s.
        if (
            !play
            || sprites.Length == 0
            || lastFrame >= sprites.Length
            || (_currentTime += time.UnscaledDelta) < 1 / animationFPS / speed
        )
            return;
        if (lastFrame >= 0 && lastFrame < firstFrame)
            throw new InvalidOperationException("lastFrame can't be lesser than firstFrame");
        // Excess time is dropped, so a slow frame advances by one step at most.
        _currentTime = 0;
        var next = _currentPosition + (reverse ? -step : step);
        if (loop && delayBeforeRestart == 0)
            next = Repeat(firstFrame, LastPosition, next);
        if (next >= firstFrame && next <= LastPosition)
            SetSpriteFrame(sprites[_currentPosition = next]);
        else
            End();
    }

    protected override void OnDestroyed()
    {
        _serialDisposable.Dispose();
        _onEndAnimation.Complete();
        _onRestartAnimation.Complete();
    }

    void Rewind()
    {
        _serialDisposable.Disposable = null;
        _currentPosition =
            !reverse ? firstFrame
            : lastFrame < 0 ? sprites.Length - 1
            : lastFrame;
        _currentTime = 0;
        if (sprites.ElementAtOrDefault(_currentPosition) is { } sprite)
            SetSpriteFrame(sprite);
    }

    void End()
    {
        // Cleared before the event, so a handler can set play again without it being overwritten.
        play = false;
        _onEndAnimation.Raise(Unit.Default);
        if (!loop || delayBeforeRestart <= 0)
            return;
        _serialDisposable.Disposable = Streams
            .After(delayBeforeRestart)
            .Subscribe(_ =>
            {
                Restart();
                play = true;
            });
    }
}
