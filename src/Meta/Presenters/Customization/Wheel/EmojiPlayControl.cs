using Engine.Audio;
using Engine.Transforms;
using Pexa.Meta.Presenters.Cards;

namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Plays an emoji in a speech bubble.</summary>
public sealed class EmojiPlayControl : BaseControl<IEmojiPlayModel>
{
    public EmojiImageControl Emoji { get; set; } = null!;
    public BubbleEmoteAnimator Animator { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Emoji.SetBinding(Model.Image);

        // A still picture never ends, so the bubble is closed by its own animation.
        if (Model.Image.AnimationType == EmojiCardAnimationType.None || !Model.Image.EmojiModel.HasAnimation)
        {
            Animator.Animate(Model.Loop);
            return;
        }

        Animator.Show();
        modelBindings.Add(Emoji.OnEndAnimation.Subscribe(_ => Animator.Hide()));
        modelBindings.Add(Emoji.OnRestartAnimation.Subscribe(_ => Animator.Show()));
    }

    protected override void OnUnbind() => Animator.Stop();
}

/// <summary>A speech bubble with an emoji that floats in the world, beside a hero.</summary>
public sealed class EmojiCorePlayControl : PoolableBaseControl<IEmojiCorePlayModel>
{
    public EmojiPlayControl Bubble { get; set; } = null!;
    public SoundEmitter Sound { get; set; } = null!;

    /// <summary>Distance from the hero to the camera's left, in metres.</summary>
    public float Distance { get; set; } = 0.25f;
    public float MetresPerPoint { get; set; } = 0.008f;

    protected override void OnModelUpdate(IEmojiCorePlayModel model, CompositeDisposable modelBindings)
    {
        Bubble.SetBinding(model);
        Sound.Play();
        modelBindings.Add(
            model.Position.Subscribe(transform =>
            {
                var left = Vector3.Transform(-Vector3.UnitX, transform.Rotation);
                Object.World = new LocalTransform(
                    transform.Position + left * Distance,
                    transform.Rotation,
                    MetresPerPoint
                );
            })
        );
    }
}
