/*
 * Does the work that offer cells share: it paints the plate, binds price, sale label and timer,
 * and follows the streams for stock, frame and highlight. Subclasses extend OnModelUpdate and must
 * call this one, and they may override RarityOf to tint the plate. The pointer sets the highlight
 * on the model, and the plate changes only when the model's stream reports it back.
 */
namespace Pexa.Meta.Presenters.Shop;

/// <summary>Base of the cells of all offers.</summary>
public abstract class ShopOfferBaseControl<T> : PoolableBaseControl<T>
    where T : class, IShopOfferBasePresentationModel
{
    /// <summary>
    /// These names are used both in the States attribute and in SwitchState, so a state has to be
    /// renamed in both at once.
    /// </summary>
    public const string Purchased = "Purchased";
    public const string Available = "Available";

    public OfferPlate Plate { get; set; } = null!;
    public ButtonWithPriceControl Price { get; set; } = null!;
    public LabelControl Sale { get; set; } = null!;
    public TimerLabelControl TimeLeft { get; set; } = null!;

    [States(Purchased, Available)]
    public StateSwitcher Stock { get; set; } = null!;

    [States(typeof(ShopOfferFrameState))]
    public StateSwitcher FrameLooks { get; set; } = null!;

    protected RarityConfig Rarities { get; private set; } = null!;

    /// <summary>
    /// Needed before the first model with a rarity, as OnModelUpdate reads the config.
    /// </summary>
    public void SetDependency(RarityConfig rarities) => Rarities = rarities;

    protected override void OnModelUpdate(T model, CompositeDisposable modelBindings)
    {
        // The config is asked only if there is an id. An id of 0 counts as a rarity, since the
        // pattern tests for null alone.
        Plate.Paint(model.Visual, RarityOf(model) is { } rarity ? Rarities.GetRaritySettings(rarity) : null);
        Sale.SetBindingAndSetActive(model.DiscountLabel);
        TimeLeft.SetBindingAndSetActive(model.TimerLabel);
        Price.SetBinding(model.BuyButton);
        modelBindings.Add(model.IsBought.Subscribe(isBought => Stock.SwitchState(isBought ? Purchased : Available)));
        modelBindings.Add(model.FrameState.Subscribe(state => FrameLooks.SwitchState(state)));
        modelBindings.Add(model.IsHighlighted.Subscribe(Plate.SetHighlight));
        if (model.HighlightEnabled)
            modelBindings.Add(Plate.FollowPointer(model));

        // If the offer can't be highlighted, as in a popup, keys and pads reach the price through the focus frame.
        Price.Button.Navigation = Price.Button.Navigation with
        {
            Mode = model.HighlightEnabled ? NavigationMode.None : NavigationMode.Automatic,
        };
    }

    /// <summary>
    /// Called during the base's OnModelUpdate, before a subclass has bound anything, so an override
    /// should rely on the model alone.
    /// </summary>
    protected virtual int? RarityOf(T model) => null;
}
