/*
 * Shows a setting picked from a numbered list of options, which is stepped through with two
 * buttons or, while the row is selected, with the left and right navigation keys. Input goes only
 * to the model; its reactive value then calls Show, which redraws the option's name, the buttons
 * and the dots.
 */
namespace Pexa.Meta.Presenters.Settings;

public sealed class ArrowControl : RegulatoryElementControl<ArrowControlModel>
{
    const float Faded = 0.3f;

    public Button Left { get; set; } = null!;
    public Button Right { get; set; } = null!;
    public LabelControl Option { get; set; } = null!;

    /// <summary>A dot for each option. If there are more options than dots, no dots are shown.</summary>
    public List<Graphic> Toggles { get; set; } = [];

    protected override void Bind(ArrowControlModel model, CompositeDisposable bindings)
    {
        // MaxValue is the last index, so it must be below the dot count: with 5 dots, 4 lights up
        // dots 0 to 4, and 5 shows none.
        var showsToggles = model.ShowToggles && model.MaxValue < Toggles.Count;
        for (var i = 0; i < Toggles.Count; i++)
            Toggles[i].Object.Active = showsToggles && i <= model.MaxValue;

        bindings.Add(model.ReactiveValue.Subscribe(Show));
        bindings.Add(ClickAtChanges());
        bindings.Add(Left.Clicked.Subscribe(_ => model.Left()));
        bindings.Add(Right.Clicked.Subscribe(_ => model.Right()));
        bindings.Add(WhileSelected(UiKeyCommand.NavLeft).Subscribe(_ => model.Left()));
        bindings.Add(WhileSelected(UiKeyCommand.NavRight).Subscribe(_ => model.Right()));
    }

    void Show(int index)
    {
        Option.SetBinding(PoolableModel.GetNameLabel(index));
        Left.Interactable = !PoolableModel.LeftMoveBlocked;
        Right.Interactable = !PoolableModel.RightMoveBlocked;
        for (var i = 0; i < Toggles.Count; i++)
            Toggles[i].Color = Toggles[i].Color.WithAlpha(i == index ? 1 : Faded);
    }
}
