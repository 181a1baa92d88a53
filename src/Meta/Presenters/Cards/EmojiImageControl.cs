/*
 * Switches between a still image and an atlas animation according to the bound model, and loads
 * only the one it shows.
 */
using Kestro.SpriteAtlasPlayer;

namespace Pexa.Meta.Presenters.Cards;

/// <summary>Shows an emoji, still or animated.</summary>
public sealed class EmojiImageControl : BaseControl<EmojiImagePresentationModel>
{
    public SpriteAtlasPlayerController Controller { get; set; } = null!;
    public SpriteAtlasPlayer Player { get; set; } = null!;
    public ExtendedImage Still { get; set; } = null!;
    public IObservable<Unit> OnEndAnimation => Player.OnEndAnimation;
    public IObservable<Unit> OnRestartAnimation => Player.OnRestartAnimation;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var emoji = Model.EmojiModel;
        // Both conditions are needed: with type Loop but an emoji that has no animation, the still
        // image is shown, and Animation isn't read.
        var isAnimated = Model.AnimationType != EmojiCardAnimationType.None && emoji.HasAnimation;
        Controller.Object.Active = isAnimated;
        Still.Object.Active = !isAnimated;
        if (!isAnimated)
        {
            Still.LoadSpriteByPath(emoji.ImagePath);
            return;
        }

        Player.loop = Model.AnimationType == EmojiCardAnimationType.Loop;
        Controller.SwitchAtlas(emoji.Animation!);
    }
}
