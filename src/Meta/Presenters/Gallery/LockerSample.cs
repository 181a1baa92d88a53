/*
 * Runs a small shop for heroes: the player steps through them, buys with coins and makes an owned
 * one dance. OnStart builds a LockerModel from the skin bodies whose names end in "/1", and
 * OnModelUpdate ties it to the labels, buttons and keys. A step changes Shown, which leads to
 * Show, where the portrait and the look of the screen are refreshed. Buy holds the screen for a
 * second before it changes the model. SetDependency must come before OnStart, and at least one
 * body must match, because the model reads the first one at once.
 */
using System.Globalization;
using System.Numerics;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Audio;
using Engine.Reactive;
using Engine.Tweens;
using Engine.UI;
using Kestro.UI.StateSwitcher;
using Kestro.UIBlocker;
using Pexa.Common.Character.Skins;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.Presenters;
using Pexa.Meta.Prompts;

namespace Pexa.Meta.Gallery;

/// <summary>What the sample screen shows. Nothing of it is saved.</summary>
sealed class LockerModel(HeroBody[] heroes)
{
    /// <summary>
    /// With 700 coins at the start, two purchases leave 450 and then 200, so a third hero is too
    /// dear.
    /// </summary>
    public const int Price = 250;

    readonly HashSet<HeroBody> owned = [heroes[0]];
    int index;

    public ReactiveProperty<HeroBody> Shown { get; } = new(heroes[0]);
    public ReactiveProperty<int> Coins { get; } = new(700);
    public bool IsOwned => owned.Contains(Shown.Value);

    /// <summary>
    /// Adding the length keeps the dividend from going below zero when stepping back: with three
    /// heroes, index 0 and way -1 give (0 - 1 + 3) % 3 = 2. Stepping on from 2 gives 0.
    /// </summary>
    public void Step(int way) => Shown.Value = heroes[index = (index + way + heroes.Length) % heroes.Length];

    /// <summary>
    /// Takes the hero that Shown holds at the moment of the call. It checks neither price nor
    /// ownership; the click handler of Act does so before the wait begins.
    /// </summary>
    public void Buy()
    {
        owned.Add(Shown.Value);
        Coins.Value -= Price;
    }
}

/// <summary>A whole small screen, as a pattern for real ones: a bound model, states, keys beside buttons, a block and a blurred
/// veil while something is waited for, and a hero drawn into the view.</summary>
sealed class LockerSample : BaseControl<LockerModel>
{
    /// <summary>
    /// Show picks one of the first three from ownership and coins, while Waiting is set only by Buy
    /// and lasts until Show runs again.
    /// </summary>
    enum Look
    {
        Owned,
        ForSale,
        TooDear,
        Waiting,
    }

    IVirtualPromptButtonFactory keys = null!;
    IPromptButtonsProvider prompts = null!;
    ICommonInputProvider input = null!;
    IUIBlockerDataQueue blocks = null!;
    SkinContent skins = null!;
    Tween? entrance;

    public HeroPortrait Portrait { get; set; } = null!;
    public StateSwitcher States { get; set; } = null!;
    public Label HeroName { get; set; } = null!;
    public Label Amount { get; set; } = null!;
    public Label PreviousKey { get; set; } = null!;
    public Label NextKey { get; set; } = null!;
    public Button Previous { get; set; } = null!;
    public Button Next { get; set; } = null!;
    public Button Act { get; set; } = null!;
    public RawImage Veil { get; set; } = null!;
    public ParticleGraphic Confetti { get; set; } = null!;
    public SoundEmitter Fanfare { get; set; } = null!;

    public void SetDependency(
        IVirtualPromptButtonFactory keys,
        IPromptButtonsProvider prompts,
        ICommonInputProvider input,
        IUIBlockerDataQueue blocks,
        SkinContent skins
    )
    {
        this.keys = keys;
        this.prompts = prompts;
        this.input = input;
        this.blocks = blocks;
        this.skins = skins;
    }

    // Bound when all its parts are awake.
    protected override void OnStart() =>
        SetBinding(
            new LockerModel([.. skins.Bodies.Where(body => body.Name.EndsWith("/1", StringComparison.Ordinal))])
        );

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Shown.Subscribe(Show));
        modelBindings.Add(Model.Coins.Subscribe(coins => Amount.Set(coins)));
        modelBindings.Add(Steps(Previous, UiKeyCommand.LeftSection, PreviousKey, -1));
        modelBindings.Add(Steps(Next, UiKeyCommand.RightSection, NextKey, 1));
        modelBindings.Add(
            keys.Create(UiKeyCommand.RightStickAxis, false, Portrait.Object)
                .OnClick()
                .Subscribe(stick => Portrait.Turn -= stick.X * 5)
        );
        // An owned hero dances, an affordable one is bought, and one that is too dear leaves the
        // click without effect. The running purchase joins the model's bindings, so it is dropped
        // together with them.
        modelBindings.Add(
            Act.Clicked.Subscribe(_ =>
            {
                if (Model.IsOwned)
                    Portrait.Play("TauntDance");
                else if (Model.Coins.Value >= LockerModel.Price)
                    modelBindings.Add(Buy());
            })
        );
    }

    /// <summary>
    /// The key clicks the button instead of stepping the model, so both ways go through one
    /// subscription. The hint is worked out again whenever the device type changes: "LeftShoulder"
    /// becomes "LB" for Xbox and "L1" for other devices, and a missing name becomes an empty text.
    /// </summary>
    CompositeDisposable Steps(Button button, UiKeyCommand key, Label hint, int way) =>
        [
            button.Clicked.Subscribe(_ => Model.Step(way)),
            keys.Create(key, repeatOnHold: true, button.Object, clickSoundType: ClickSoundType.SwitchTab)
                .OnClick()
                .Subscribe(_ => button.Click()),
            prompts.CurrentUIVisualType.Subscribe(device =>
                hint.Text = input.GetButtonName(key.ToString(), device) switch
                {
                    "LeftShoulder" => device == InputDeviceType.Xbox ? "LB" : "L1",
                    "RightShoulder" => device == InputDeviceType.Xbox ? "RB" : "R1",
                    var name => name ?? "",
                }
            ),
        ];

    void Show(HeroBody hero)
    {
        // Only the part before the slash is shown, so a body called "cat/1" would read "Cat".
        HeroName.Text = CultureInfo.InvariantCulture.TextInfo.ToTitleCase(hero.Name.Split('/')[0]);
        Portrait.Show(hero);
        Portrait.Play("TauntWave");
        // Ownership is tested first, so a hero already bought stays Owned even when fewer than 250
        // coins are left.
        States.SwitchState(
            Model.IsOwned ? Look.Owned
            : Model.Coins.Value < LockerModel.Price ? Look.TooDear
            : Look.ForSale
        );
        var rect = Portrait.Object.Get<RectTransform>()!;
        // Quick steps can start an entrance while the last one still runs. The old tween is
        // stopped first, or both would write the same scale.
        entrance?.Kill();
        rect.Scale = new Vector3(1.25f, 0.7f, 1);
        entrance = rect.ScaleTo(1, 0.7f).Eased(Ease.OutElastic);
    }

    /// <summary>As if a server had to agree.</summary>
    IDisposable Buy()
    {
        var block = new UIBlockerBuilder().BlockAll().WithWaitingAnimation(true).Build("Buying a hero");
        blocks.Enqueue(block, UIBlockQueuePriority.Network);
        var picture = Stage.Picture;
        // Half the screen in each direction is enough for a blurred picture: 1920 by 1080 gives
        // 960 by 540. It is captured before the switch to Waiting.
        var blurred = picture.Temporary.Take((int)picture.Screen.X / 2, (int)picture.Screen.Y / 2, depthBits: 24);
        picture.Instant?.Capture(picture, blurred);
        picture.Instant?.Blur(blurred, blurred);
        Veil.Texture = blurred;
        States.SwitchState(Look.Waiting);
        // Finally also runs when the bindings are disposed during the wait, so the block is lifted
        // and the texture returned even if the purchase never completes.
        return Streams
            .After(1, unscaled: true)
            .Finally(() =>
            {
                blocks.Dequeue(block);
                picture.Temporary.Return(blurred);
            })
            .Subscribe(_ =>
            {
                Model.Buy();
                // Buying leaves Shown unchanged, so the look has to be refreshed by hand, after
                // the model has the new owner and coins. TauntFlex follows because Show itself
                // starts TauntWave.
                Show(Model.Shown.Value);
                Portrait.Play("TauntFlex");
                Confetti.Play();
                Fanfare.Play();
            });
    }
}
