/*
 * Lets the player choose between saved games, then continue or cancel. The popup holds no logic of
 * its own: its dialog model supplies the collection, the hint flag and both button models.
 * PlayerProgressLabelControl draws a single save with its name, style points, login type and
 * selection state.
 */
using System.Reactive.Disposables;
using Engine.Scenes;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.Presenters.Dialogs;
using Pexa.Meta.Prompts;

namespace Pexa.Meta.Presenters.Account;

public sealed class ChoosePlayerProgressPopupControl : BaseDialogControl<ChoosePlayerProgressDialogData>
{
    public CommonCollectionControl Saves { get; set; } = null!;
    public ButtonControl Continue { get; set; } = null!;
    public ButtonControl Cancel { get; set; } = null!;
    public SceneObject Hint { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Saves.SetBinding(DialogModel.Collection);
        Hint.Active = DialogModel.ShowHint;
        // The model delivers this button as a stream, so each new value rebinds Continue while the
        // dialog stays open. The subscription ends with modelBindings.
        modelBindings.Add(DialogModel.ContinueButton.Subscribe(Continue.SetBinding));
        Cancel.SetBinding(DialogModel.CancelButton);
        ChangeClickableChildren();
    }
}

public sealed class PlayerProgressLabelControl : PoolableBaseControl<PlayerProgressLabelPresentationModel>
{
    public LabelControl PlayerName { get; set; } = null!;
    public PexaTextWrapper StylePoints { get; set; } = null!;
    public LabelControl LoginType { get; set; } = null!;
    public SelectionControl Selection { get; set; } = null!;

    protected override void OnModelUpdate(PlayerProgressLabelPresentationModel model, CompositeDisposable modelBindings)
    {
        // The name is free text, so it goes in as a literal and not as an alias.
        PlayerName.SetBinding(LabelModel.Literal(model.Name));
        StylePoints.Set(model.StylePoints);
        LoginType.SetBinding(model.LoginTypeLabel);
        Selection.SetBinding(model.SelectionModel);
    }
}
