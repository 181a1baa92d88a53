namespace Pexa.Meta.Presenters.Animations;

/// <summary>Plays a sequence of sprites on an image, which fades in meanwhile.</summary>
public sealed class SpriteSequenceAnimator : TweenAnimator, ISpriteSequence
{
    SpriteAtlas? _spriteAtlas;
    Sprite[] _sequenceSprites = [];

    public Image Image { get; set; } = null!;
    public float Delay { get; set; }
    public float Duration { get; set; } = 0.5f;
    public BlobAnimationCurve FramesChangeCurve { get; set; } = Motion.Straight;
    public BlobAnimationCurve FadeCurve { get; set; }
    public int Loops { get; set; } = -1;
    public LoopKind LoopType { get; set; }
    public bool PlayOnEnable { get; set; }
    public bool DisableOnComplete { get; set; }
    public Sprite[] AnimationFrames { get; set; } = [];

    /// <summary>
    /// Folder of sprites. If it is set, they are played in the order of their names, instead of <see
    /// cref="AnimationFrames"/>.
    /// </summary>
    public string Atlas { get; set; } = "";

    public void Play()
    {
        OpenFolder();
        _sequenceSprites = _spriteAtlas == null ? AnimationFrames : FramesOf(_spriteAtlas);
        if (_sequenceSprites.Length == 0)
            return;
        Image.Color = Image.Color.WithAlpha(0);
        InitSequence()
            .Append(Delay)
            .Append(
                Tween
                    .To(() => 0f, progress => Image.Sprite = GetSpriteByDelta(progress), 1f, Duration)
                    .Eased(FramesChangeCurve)
            )
            .Join(Image.FadeTo(1, Duration).Eased(FadeCurve))
            .Looped(Loops, LoopType)
            .OnComplete(() => Object.Active &= !DisableOnComplete);
    }

    public void SetFrames(IEnumerable<Sprite> sprites)
    {
        SetAtlas(null);
        AnimationFrames = [.. sprites];
    }

    public void SetAtlas(SpriteAtlas? atlas)
    {
        _spriteAtlas = atlas;
        Atlas = "";
        AnimationFrames = [];
    }

    /// <summary>
    /// Copies the frames of the atlas to <see cref="AnimationFrames"/>, where they can be changed one by one.
    /// </summary>
    public void GetFramesFromAtlas()
    {
        OpenFolder();
        if (_spriteAtlas != null)
            SetFrames(FramesOf(_spriteAtlas));
    }

    public Sprite GetSpriteByDelta(float progress) =>
        _sequenceSprites[(int)MathF.Round((_sequenceSprites.Length - 1) * Math.Clamp(progress, 0, 1))];

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            Play();
    }

    void OpenFolder()
    {
        if (Atlas != "")
            SetAtlas(UserInterface.Of(Stage.Picture).Sprites.Folder(Atlas));
    }

    static Sprite[] FramesOf(SpriteAtlas atlas) =>
        [.. atlas.Sprites.OrderBy(sprite => sprite.Name, StringComparer.Ordinal)];
}
