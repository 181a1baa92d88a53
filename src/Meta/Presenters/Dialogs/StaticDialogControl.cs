/*
 * Routes the ways of leaving the popup into CloseOnButtonClick: the close button, a click on the
 * background and a click on the wallet panel. The wallet is filled from the meta currencies if
 * they were injected, otherwise from the core ones. Both collections are optional and have to be
 * set before a model is bound.
 */
namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>Base of popups with a button that closes them, and with a wallet if the template has one.</summary>
public abstract class StaticDialogControl<T> : BackgroundCloseDialogControl<T>
    where T : BaseDialogData
{
    ICoreCurrencyCollectionModel? _coreCurrencyCollection;
    IMetaCurrencyCollectionModel? _metaCurrencyCollection;

    public Button? Close { get; set; }
    public CurrencyPanelControl? Wallet { get; set; }

    [Inject]
    public void SetCurrencyCollections(
        ICoreCurrencyCollectionModel? coreCollection = null,
        IMetaCurrencyCollectionModel? metaCollection = null
    )
    {
        _coreCurrencyCollection = coreCollection;
        _metaCurrencyCollection = metaCollection;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        if (Close != null)
            modelBindings.Add(Close.Clicked.Subscribe(_ => CloseOnButtonClick()));
        if (Wallet != null)
            BindWallet(Wallet, modelBindings);
    }

    protected override void BackgroudnCloseClick()
    {
        // The background click is replayed on Close, so both share one path. Without that button
        // the popup stays open and only the error is logged.
        if (Close == null)
            Log.Error("Background close is enabled, but close button is not provided");
        else
            Close.Click();
    }

    void BindWallet(CurrencyPanelControl wallet, CompositeDisposable modelBindings)
    {
        if (_metaCurrencyCollection == null)
        {
            // The core panel is fetched once per binding, whereas the meta panels below arrive as
            // a stream and are bound again with each value.
            wallet.SetBindingAndSetActive(_coreCurrencyCollection?.GetCurrencyPanelModel(Model.CurrencyToShow));
            return;
        }
        var panels = _metaCurrencyCollection.CurrencyPanelModel(Model.CurrencyToShow, Model.DisableOptions);
        modelBindings.Add(
            panels.Subscribe(panel =>
            {
                // Clicking the wallet panel also closes this popup.
                if (panel != null)
                    modelBindings.Add(panel.Click.Subscribe(_ => CloseOnButtonClick()));
                wallet.SetBindingAndSetActive(panel);
            })
        );
    }
}
