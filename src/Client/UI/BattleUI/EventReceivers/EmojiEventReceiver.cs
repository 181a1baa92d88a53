using Engine.Reactive;
using Pexa.Common.Combat.Shake.Components;

namespace Pexa.Client.UI.BattleUI;

/// <param name="EmojiId">Id of the emoji; -1 in updates of a position.</param>
/// <param name="Position">Position of the hero's feet; zero when an emoji is shown.</param>
public readonly record struct EmojiEventData(uint PlayerId, int EmojiId, Vector3 Position, int Frame);

public interface IEmojiEventReceiver
{
    IObservable<EmojiEventData> Show { get; }

    /// <summary>Raised in each frame for each living hero.</summary>
    IObservable<EmojiEventData> UpdatePosition { get; }

    /// <summary>Raised with the frame's number after all positions of that frame. A hero who wasn't among them is dead
    /// or gone.</summary>
    IObservable<int> ClearNotUpdatedThisFrame { get; }

    void ShowEmoji(uint playerId, int emojiId);
    void UpdateControlPosition(uint playerId, Vector3 position, int frame);
    void ClearNotUsed(int frame);
}

public sealed class EmojiEventReceiver : SceneBehaviour, IEmojiEventReceiver
{
    readonly ReactiveEvent<EmojiEventData> _create = new();
    readonly ReactiveEvent<EmojiEventData> _updatePosition = new();
    readonly ReactiveEvent<int> _clearNotUpdatedThisFrame = new();
    int _lastFrame;

    public IObservable<EmojiEventData> Show => _create;
    public IObservable<EmojiEventData> UpdatePosition => _updatePosition;
    public IObservable<int> ClearNotUpdatedThisFrame => _clearNotUpdatedThisFrame;

    public void ShowEmoji(uint playerId, int emojiId) =>
        _create.Raise(new EmojiEventData(playerId, emojiId, default, _lastFrame));

    public void UpdateControlPosition(uint playerId, Vector3 position, int frame)
    {
        _lastFrame = frame;
        _updatePosition.Raise(new EmojiEventData(playerId, -1, position, frame));
    }

    public void ClearNotUsed(int frame) => _clearNotUpdatedThisFrame.Raise(frame);
}
