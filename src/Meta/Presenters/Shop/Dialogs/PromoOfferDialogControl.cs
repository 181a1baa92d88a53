/*
 * Shows a dialog's offers in a recycling list, which is bound again each time the model's stream
 * emits a collection.
 */
namespace Pexa.Meta.Presenters.Shop;

public sealed class PromoOfferDialogControl : StaticDialogControl<OfferDialogData>
{
    public RecycleCollectionControl Offers { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.RecycleCollection.Subscribe(Offers.SetBinding));
    }
}
