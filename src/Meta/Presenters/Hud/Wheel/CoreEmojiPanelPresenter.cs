/*
 * Keeps at most one emoji per player, stored in _shown by player id. Show replaces the player's
 * emoji, and UpdatePosition moves it with the hero and notes the frame. It ends when OnFrame finds
 * it too old or ClearNotUsed finds that its hero wasn't updated. All of them take it out through
 * Remove, the only place that releases the view and disposes the model.
 */
using Kestro.Mediator;
using Pexa.Client.Camera;
using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>
/// Shows the emoji that players use above their heroes, for a few seconds and only while the hero is there.
/// </summary>
public sealed class CoreEmojiPanelPresenter : UIElementBase
{
    readonly Dictionary<uint, Shown> _shown = [];
    IPoolableControlsFactory _factory = null!;
    IMediator _mediator = null!;
    IEmojiEventReceiver _receiver = null!;
    CamerasList _cameras = null!;

    /// <summary>Offset from the hero's feet.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Seconds for which an emoji is shown.</summary>
    public float Time { get; set; }

    public void SetDependency(
        IPoolableControlsFactory factory,
        IMediator mediator,
        IEmojiEventReceiver receiver,
        CamerasList cameras
    )
    {
        _factory = factory;
        _mediator = mediator;
        _receiver = receiver;
        _cameras = cameras;
    }

    protected override void OnStart()
    {
        OnDestroyDisposables.Add(_receiver.Show.Subscribe(Show));
        OnDestroyDisposables.Add(_receiver.UpdatePosition.Subscribe(UpdatePosition));
        OnDestroyDisposables.Add(_receiver.ClearNotUpdatedThisFrame.Subscribe(ClearNotUsed));
    }

    protected override void OnFrame(in FrameTime time)
    {
        // Removing entries from a Dictionary during its own enumeration is allowed in modern .NET;
        // adding them here would throw.
        foreach (var (player, emoji) in _shown)
        {
            emoji.Age += time.Delta;
            if (emoji.Age >= Time)
                Remove(player);
        }
    }

    void Show(EmojiEventData used)
    {
        // Runs before the lookup, so the player's old emoji goes even if the new id isn't found.
        Remove(used.PlayerId);
        if (_mediator.FindEmoji(used.EmojiId) is not { } emoji)
            return;
        var model = new EmojiCorePlayModel(
            new EmojiImagePresentationModel(emoji, EmojiCardAnimationType.Once),
            loop: false
        );
        _shown[used.PlayerId] = new Shown(model, _factory.Create(model, Object));
    }

    void UpdatePosition(EmojiEventData hero)
    {
        if (!_shown.TryGetValue(hero.PlayerId, out var emoji))
            return;
        // The view takes the camera's rotation so that it faces the viewer from any angle.
        emoji.Model.UpdatePosition(hero.Position + Offset, _cameras.Brain.OutputCamera.Rotation);
        emoji.Frame = hero.Frame;
    }

    void ClearNotUsed(int frame)
    {
        // An emoji last updated in frame 41 goes when frame 42 is cleared. One without a frame
        // hasn't been placed yet and is kept, so only its age can end it until then.
        foreach (var (player, emoji) in _shown)
            if (emoji.Frame != null && emoji.Frame != frame)
                Remove(player);
    }

    void Remove(uint player)
    {
        // Returns quietly for a player without an emoji, which lets Show call it without a check.
        if (!_shown.Remove(player, out var emoji))
            return;
        emoji.View.Release();
        emoji.Model.Dispose();
    }

    sealed class Shown(IEmojiCorePlayModel model, PoolableBaseControl view)
    {
        public IEmojiCorePlayModel Model => model;
        public PoolableBaseControl View => view;
        public float Age { get; set; }

        /// <summary>Frame in which the hero was seen last.</summary>
        public int? Frame { get; set; }
    }
}
