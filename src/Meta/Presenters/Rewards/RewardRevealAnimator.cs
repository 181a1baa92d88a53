namespace Pexa.Meta.Presenters.Rewards;

/// <summary>
/// Animates how a reward is opened. A present drops in, or a capsule rolls out of its machine. It shakes and bursts,
/// and cards leap out. When the dialog closes, the cards fly into the wallet.
/// </summary>
public sealed partial class RewardRevealAnimator : WindowAnimator
{
    const float DropSeconds = 0.28f,
        ShakeStep = 0.06f,
        CardSeconds = 0.35f,
        CardsSpread = 0.3f,
        LeaveSeconds = 0.3f;
    const int Shakes = 5,
        RareShakes = 15;

    readonly ReactiveEvent<Unit> _burst = new();
    readonly ReactiveEvent<Unit> _landed = new();
    readonly List<RectTransform> _cards = [];
    Vector2 _middle;
    bool _isWrapped;

    public CanvasGroup Group { get; set; } = null!;
    public ExtendedImage Present { get; set; } = null!;
    public Image Lid { get; set; } = null!;

    /// <summary>Covers the screen while the present is closed. A click opens the present at once.</summary>
    public Button Skip { get; set; } = null!;
    public Graphic Flash { get; set; } = null!;
    public Graphic Shockwave { get; set; } = null!;
    public RectTransform Light { get; set; } = null!;
    public Graphic Rays { get; set; } = null!;
    public ParticleGraphic Confetti { get; set; } = null!;

    /// <summary>Everything that is hidden until the present bursts.</summary>
    public CanvasGroup Revealed { get; set; } = null!;
    public RectTransform Banner { get; set; } = null!;
    public RectTransform Purse { get; set; } = null!;
    public Color RareLight { get; set; }

    /// <summary>Whether there is a present or a capsule to open. Without one the dialog simply pops up.</summary>
    public bool HasPresent { get; set; }

    /// <summary>Whether the reward is rare, which makes the animation longer and louder.</summary>
    public bool IsRare { get; set; }
    public Hash128 Fanfare { get; set; }

    /// <summary>
    /// Raised when the present bursts. The cards must then be created and passed to <see cref="Deal"/>.
    /// </summary>
    public IObservable<Unit> Burst => _burst;

    /// <summary>Raised when all cards have reached their positions.</summary>
    public IObservable<Unit> CardsLanded => _landed;

    /// <summary>Lets the cards leap from the middle of the screen to their positions, one after the other.</summary>
    public void Deal(IEnumerable<RectTransform> cards)
    {
        ResetCards();
        _cards.AddRange(cards);
        var dealing = InitSequence().Unscaled();
        var gap = MathF.Min(0.09f, CardsSpread / Math.Max(1, _cards.Count));
        for (var i = 0; i < _cards.Count; i++)
        {
            var card = _cards[i];
            card.Scale = Vector3.Zero;
            dealing
                .Insert(i * gap, () => PlaySound(Hash128.Of("rewards/card")))
                .Insert(i * gap, card.ScaleTo(1, CardSeconds).Eased(Ease.OutBack))
                .Insert(
                    i * gap,
                    Tween.To(() => 1f, share => Pull(card, Present.Rect, share), 0, CardSeconds).Eased(Ease.OutCubic)
                );
        }
        dealing.Append(() => _landed.Raise());
    }

    protected override void OnAwake()
    {
        _middle = Present.Rect.AnchoredPosition;
        Skip.Clicked.Subscribe(_ => Open()).EndWith(this);
    }

    protected override void OnDisabled() => ResetCards();

    protected override Sequence OpenAnimation()
    {
        _isWrapped = true;
        Group.Alpha = 0;
        Revealed.Object.Active = false;
        Light.Scale = new Vector3(0.4f);
        Present.Object.Active = Skip.Object.Active = HasPresent;
        if (IsRare)
            Rays.Color = RareLight;

        GetNewSequence().Append(Group.FadeTo(1, 0.12f)).Unscaled();
        var opening = InitSequence().Unscaled();
        if (HasPresent && MachinePath != null)
            TurnCrank(opening, MachinePath);
        else if (HasPresent)
            Shake(opening);
        return opening.Append(Open);
    }

    protected override Tween CloseAnimation()
    {
        var leaving = InitSequence().Unscaled();
        if (_cards.Count == 0)
            return leaving.Append(Group.FadeTo(0, 0.12f));

        PlaySound(Hash128.Of("rewards/collect"));
        foreach (var card in _cards)
        {
            leaving
                .Insert(0, Tween.To(() => 0f, share => Pull(card, Purse, share), 1, LeaveSeconds).Eased(Ease.InBack))
                .Insert(0, card.ScaleTo(0.15f, LeaveSeconds).Eased(Ease.InCubic));
        }
        return leaving.Insert(0, Light.ScaleTo(0, LeaveSeconds)).Insert(LeaveSeconds - 0.08f, Group.FadeTo(0, 0.12f));
    }

    /// <summary>Moves a card from its own position towards a point, by a share of the distance.</summary>
    static void Pull(RectTransform card, RectTransform point, float share)
    {
        card.AnchoredPosition = Vector2.Zero;
        card.Position = Vector3.Lerp(card.Position, point.Position, share);
    }

    void Shake(Sequence opening)
    {
        var present = Present.Rect;
        var shakes = IsRare ? RareShakes : Shakes;
        Present.LoadSpriteByPath(IsRare ? "reward/present_rare" : "reward/present");
        present.Scale = Vector3.Zero;
        opening
            .Append(() => PlaySound(Hash128.Of("ui/open")))
            .Append(present.ScaleTo(1, DropSeconds).Eased(Ease.OutBack))
            .Append(() => PlaySound(Hash128.Of(IsRare ? "rewards/rattle_long" : "rewards/rattle")));

        // The present shakes ever wilder, while it swells and the light behind it grows.
        for (var i = 1; i <= shakes; i++)
            opening.Append(present.TiltTo((i % 2 == 0 ? 1 : -1) * (4 + 10f * i / shakes), ShakeStep));
        opening
            .Insert(DropSeconds, present.ScaleTo(1.25f, shakes * ShakeStep).Eased(Ease.InCubic))
            .Insert(DropSeconds, Light.ScaleTo(0.7f, shakes * ShakeStep));
    }

    void Open()
    {
        if (!_isWrapped)
            return;
        _isWrapped = false;
        Stop();
        Present.Object.Active = Machine.Object.Active = Skip.Object.Active = false;
        Revealed.Object.Active = true;
        Revealed.Alpha = 0;
        Banner.Scale = new Vector3(HasPresent ? 1.8f : 0.9f);

        var burst = GetNewSequence()
            .Unscaled()
            .Insert(0, Revealed.FadeTo(1, 0.15f))
            .Insert(0, Banner.ScaleTo(1, 0.35f).Eased(Ease.OutBack))
            .Insert(0, Light.ScaleTo(1, 0.5f).Eased(Ease.OutBack));
        if (HasPresent)
            Explode(burst);
        else
            PlaySound(Hash128.Of("ui/open"));
        _burst.Raise();
    }

    void Explode(Sequence burst)
    {
        PlaySound(Hash128.Of("rewards/burst"));
        PlaySound(Fanfare);
        Confetti.Play();

        var lid = MachinePath == null ? Lid : CapsuleLid;
        Graphic[] passing = [Flash, Shockwave, lid];
        foreach (var graphic in passing)
        {
            graphic.Object.Active = true;
            burst.Insert(0, graphic.FadeTo(0, 0.4f)).Insert(0.4f, () => graphic.Object.Active = false);
        }
        var lidStart = lid.Rect.AnchoredPosition;
        burst
            .Insert(0, Shockwave.Rect.ScaleTo(IsRare ? 7 : 5, 0.4f).Eased(Ease.OutCubic))
            .Insert(0, lid.Rect.TiltTo(-70, 0.4f))
            .Insert(
                0,
                Tween.To(
                    () => 0f,
                    share => lid.Rect.AnchoredPosition = lidStart + new Vector2(160, 380) * share,
                    1,
                    0.4f
                )
            );
    }

    /// <summary>Restores the scale and the position of the cards, since they return to a pool.</summary>
    void ResetCards()
    {
        foreach (var card in _cards.Where(card => !card.Object.IsDestroyed))
        {
            card.Scale = Vector3.One;
            card.AnchoredPosition = Vector2.Zero;
        }
        _cards.Clear();
    }
}
