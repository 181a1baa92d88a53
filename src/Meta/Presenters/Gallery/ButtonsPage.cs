/*
 * Builds a model for each button at start and binds it to its control. Bind is the common path: it
 * makes clicks and clicks on disabled buttons write to the Said label, and records the model in
 * _models, over which the Lock toggle runs. The Block toggle instead puts a UI block into the
 * shared queue and takes it out again. SetDependency must supply that queue before the page
 * starts.
 */
using Kestro.UIBlocker;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>Shows every kind of button. Each reports its clicks, and all can be disabled or blocked.</summary>
sealed class ButtonsPage : UIElementBase
{
    static readonly UiKeyCommand[] Keys =
    [
        UiKeyCommand.OptionalButton1,
        UiKeyCommand.OptionalButton2,
        UiKeyCommand.Empty,
        UiKeyCommand.Back,
    ];

    /// <summary>
    /// Holds the models that went through Bind. The two toggles do not, so Lock cannot disable
    /// itself and can be switched back.
    /// </summary>
    readonly List<ButtonModel> _models = [];
    IUIBlockerDataQueue _blocks = null!;
    /// <summary>
    /// The block this page has in the queue, or null. The same object is needed to dequeue it.
    /// </summary>
    UIBlockData? _block;

    public ButtonControl[] Plain { get; set; } = [];
    public ButtonControl Fight { get; set; } = null!;
    public ButtonControl Gear { get; set; } = null!;
    public ButtonControl Lock { get; set; } = null!;
    public ButtonControl Block { get; set; } = null!;
    public ButtonWithPriceControl[] Prices { get; set; } = [];
    public ProgressBarControl Bar { get; set; } = null!;
    public TimerLabelControl Timer { get; set; } = null!;
    public InputTextControl Field { get; set; } = null!;
    public RarityLabelControl[] Rarities { get; set; } = [];
    public LabelControl Said { get; set; } = null!;

    public void SetDependency(IUIBlockerDataQueue blocks) => _blocks = blocks;

    protected override void OnStart()
    {
        var progress = new ProgressBarWithAnimationPresentationModel(0, 3, 10);
        Bar.SetBinding(progress);
        // Plain needs at least as many controls as ButtonState has values, or the index throws.
        // Keys may be shorter: buttons beyond its end get the default key command.
        foreach (var (index, state) in Enum.GetValues<ButtonState>().Index())
            Bind(
                Plain[index],
                new ButtonModel(LabelModel.Literal(Plain[index].Object.Name), Keys.ElementAtOrDefault(index), state)
            );
        Bind(Gear, new ButtonModel());
        Bind(Fight, new ButtonModel(LabelModel.Literal("Fight!"), UiKeyCommand.Continue))
            .OnClick.Subscribe(_ =>
            {
                // The start value must be taken before SetProgress changes the current one, so
                // that the animation runs from the old value. The remainder keeps results within 0
                // to 10: 6 gives 9, then 9 gives 12 % 11 = 1.
                progress.StartAnimationValue = progress.CurrentProgressValue;
                progress.SetProgress((progress.CurrentProgressValue + 3) % 11);
            });
        Bind(
            Prices[0],
            new ButtonWithInAppPriceModel(UiKeyCommand.Empty, "$4.99", null, true, PriceVisualState.CurrencyReal)
        );
        Bind(
            Prices[1],
            new ButtonWithInAppPriceModel(UiKeyCommand.Empty, "$1.99", "$3.99", true, PriceVisualState.PriceWithSale)
        );
        Bind(Prices[2], new BaseButtonWithPriceModel(null, UiKeyCommand.Empty, PriceVisualState.Free, true));
        Bind(Prices[3], new BaseButtonWithPriceModel(null, UiKeyCommand.Empty, PriceVisualState.Purchased, true));
        BindToggle(Lock, isLocked => _models.ForEach(model => model.SetActiveState(!isLocked)));
        BindToggle(Block, SetBlocked);

        Timer.SetBinding(new TimerLabelModel(DateTime.UtcNow.AddMinutes(42)));
        var typed = new InputTextPresentationModel(16);
        // Skips the first value, so that no greeting appears for the text the field starts with.
        typed.CurrentValue.Skip(1).Subscribe(name => Say($"Hello, {name}"));
        Field.SetBinding(typed);
        foreach (var (index, rarity) in Rarities.Index())
            rarity.SetBinding(index + 1);
    }

    static void BindToggle(ButtonControl control, Action<bool> apply)
    {
        var model = new ToggleButtonModel(false);
        model.Value.Subscribe(apply);
        control.SetBinding(model);
    }

    /// <summary>
    /// Returns the model so that a caller can add its own click handler, as Fight does; that
    /// handler is subscribed after the one that reports the click.
    /// </summary>
    ButtonModel Bind(ButtonControl control, ButtonModel model)
    {
        model.OnClick.Subscribe(_ => Say($"{control.Object.Name} pressed"));
        model.OnDisabledClickAsObservable.Subscribe(_ => Say($"{control.Object.Name} is locked"));
        _models.Add(model);
        control.SetBinding(model);
        return model;
    }

    void SetBlocked(bool isBlocked)
    {
        // The former block leaves first, so this page has at most one in the queue. A false value
        // with no block changes nothing.
        if (_block != null)
            _blocks.Dequeue(_block);
        // The toggle itself is exempt from the block; without that, it could not be pressed again
        // to lift it.
        _block = isBlocked
            ? new UIBlockerBuilder().BlockAll().AddToUnblocked(Block.Object, true).Build("Gallery")
            : null;
        if (_block != null)
            _blocks.Enqueue(_block, UIBlockQueuePriority.Default);
    }

    void Say(string text) => Said.SetBinding(LabelModel.Literal(text));
}
