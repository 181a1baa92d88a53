/*
 * Draws the panel of the item that the hero holds. EquippedItemPanelControl passes the progress
 * model to the bar and the charge model to ChargeBarControl, which gets one pooled view for each
 * charge from the factory. The bar and the charge views look up the state for their item type with
 * StateOverrider.Find. A charge view then follows its own model and shows the loss of the charge
 * with or without animation.
 */
using Pexa.Generated;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>Gives items of one type a state of their own.</summary>
public sealed class StateOverrider : IOwnedData
{
    /// <summary>Number of the item type.</summary>
    public int ItemType { get; set; }
    public string StateName { get; set; } = "";

    /// <summary>
    /// The first entry with the number wins. With entries for 3 and 7, type 7 gets its StateName
    /// and type 4 gets the fallback. An entry whose name was left empty still counts as found, so
    /// it yields the empty name.
    /// </summary>
    public static string Find(StateOverrider[] overriders, ItemType item, string otherwise) =>
        Array.Find(overriders, overrider => overrider.ItemType == item.EnumValue)?.StateName ?? otherwise;
}

public sealed class EquippedItemPanelControl : BaseControl<EquippedItemPanelPresentationModel>
{
    public ExtendedImage ItemIcon { get; set; } = null!;
    public PexaTextWrapper ItemName { get; set; } = null!;
    public EquippedItemProgressBarControl Bar { get; set; } = null!;
    public ChargeBarControl Charges { get; set; } = null!;
    public SceneObject KeyHint { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        ItemIcon.LoadSpriteByPath(Model.ItemIcon);
        ItemName.SetAlias(Model.ItemAlias);
        // The hint names a key, so it is hidden during play by touch and comes back when the
        // device changes.
        modelBindings.Add(Model.ShowMobileControls.Subscribe(isTouch => KeyHint.Active = !isTouch));
        Charges.SetBindingOrUnbind(Model.ChargeBarPresentationModel);
        Bar.SetBindingAndSetActive(Model.ProgressBarPresentationModel);
    }
}

public sealed class EquippedItemProgressBarControl : ProgressBarControl
{
    public StateSwitcher ItemStates { get; set; } = null!;
    public string DefaultState { get; set; } = "Default";
    public StateOverrider[] StateOverriders { get; set; } = [];

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        // The base class works with any progress bar model, but the item type exists only on this
        // one. A wrong binding fails here instead of showing the wrong look.
        var bar =
            Model as EquippedItemProgressBarPresentationModel
            ?? throw new InvalidOperationException("Model is not EquippedItemProgressBarPresentationModel");
        ItemStates.SwitchState(StateOverrider.Find(StateOverriders, bar.ItemType, DefaultState));
    }
}

public sealed class ChargeBarControl : BaseControl<IChargeBarPresentationModel>
{
    /// <summary>
    /// The 10 is only the initial capacity; more charges make the list grow.
    /// </summary>
    readonly List<PoolableBaseControl> _charges = new(10);
    IPoolableControlsFactory _factory = null!;

    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // A new model can follow the old one without an unbind between them, and the old charges
        // would then stay beside the new ones.
        ReleaseCharges();
        foreach (var charge in Model.Charges)
            _charges.Add(_factory.Create(charge, Object));
    }

    /// <summary>
    /// Gives the views back to the pool when the control loses its model.
    /// </summary>
    protected override void OnUnbind() => ReleaseCharges();

    void ReleaseCharges()
    {
        foreach (var charge in _charges)
            charge.Release();
        // Emptied so that an unbind after an update doesn't release the same views twice.
        _charges.Clear();
    }
}

public sealed class EquippedItemChargeControl : PoolableBaseControl<EquippedItemChargePresentationModel>
{
    public StateSwitcher Switcher { get; set; } = null!;
    public WeaponChargeItemAnimator Animator { get; set; } = null!;
    public string DefaultState { get; set; } = "Default";
    public StateOverrider[] StateOverriders { get; set; } = [];

    public ChargeMap[] AnimationMap { get; set; } = [];

    protected override void OnModelUpdate(EquippedItemChargePresentationModel charge, CompositeDisposable modelBindings)
    {
        // Set before Show, which may already play a silent spend.
        Animator.ExternalAnimatedRectParent = charge.Root;
        Switcher.SwitchState(StateOverrider.Find(StateOverriders, charge.ItemType, DefaultState));

        // A pooled view still looks as its last charge left it.
        Show(new ChargeSpendData(ChargeSpendType.Default, charge.IsActive.Value?.IsActive ?? true));
        // Skips the value that was current at binding, since it has just been shown. Shown again,
        // a charge spent earlier with Animated would fly off as soon as its view appeared.
        modelBindings.Add(charge.IsActive.Skip(1).Subscribe(Show));
    }

    /// <summary>
    /// Null changes nothing. An active charge gets the default look whatever its spend type is, and
    /// an inactive one flies off only if its type is Animated.
    /// </summary>
    void Show(ChargeSpendData? charge)
    {
        if (charge is { IsActive: true })
            Animator.SetDefault();
        else if (charge is { ChargeSpendType: ChargeSpendType.Animated })
            Animator.AnimateSpend(AnimationOf(PoolableModel.ItemType));
        else if (charge != null)
            Animator.AnimateSpendSilent();
    }

    /// <summary>
    /// DefaultState does double duty here: it is also the animation name for types that the map
    /// lacks.
    /// </summary>
    string AnimationOf(ItemType item) =>
        Array.Find(AnimationMap, entry => entry.ItemType == item.EnumValue)?.AnimationName ?? DefaultState;

    /// <summary>Sets how the charges of one type of item fly off.</summary>
    public sealed class ChargeMap : IOwnedData
    {
        /// <summary>Number of the item type.</summary>
        public int ItemType { get; set; }
        public string AnimationName { get; set; } = "";
    }
}
