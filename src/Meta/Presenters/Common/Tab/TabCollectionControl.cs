namespace Pexa.Meta.Presenters.Common;

/// <summary>A row of tabs, with buttons for the previous and the next tab.</summary>
public sealed class TabCollectionControl : BaseControl<ITabCollectionModel>
{
    public CommonCollectionControl Tabs { get; set; } = null!;
    public Button NavigateLeft { get; set; } = null!;
    public Button NavigateRight { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Models.Subscribe(Tabs.SetBinding));
        modelBindings.Add(NavigateLeft.Clicked.Subscribe(_ => Model.TryMoveLeft()));
        modelBindings.Add(NavigateRight.Clicked.Subscribe(_ => Model.TryMoveRight()));
    }
}
