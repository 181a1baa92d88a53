using Pexa.Client.UI.InputSystemControls;
using Pexa.Meta.Presenters.Modules.Customization;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>The wheel in a match. The chosen taunt or emoji is sent to the hero with the next command.</summary>
public sealed class CoreWheelMenuControl : CustomizationWheelMenuControl
{
    ICommonInputProvider _input = null!;

    public SceneObject Root { get; set; } = null!;
    public StateSwitcher Center { get; set; } = null!;
    public OnScreenSelectorListener TauntSelector { get; set; } = null!;
    public OnScreenSelectorListener EmojiSelector { get; set; } = null!;

    /// <summary>How far a stick must be pushed to choose something, from 0 to 1.</summary>
    public float DeathZone { get; set; } = 0.5f;

    [Inject]
    public void SetInput(ICommonInputProvider input) => _input = input;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        if (Model is not ICoreWheelMenuPresentationModel wheel)
        {
            Log.Error("Model is not ICoreWheelMenuPresentationModel");
            return;
        }

        // The hidden cells are filled as well, so that their pictures are there when the wheel is first opened.
        Root.Active = true;
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(wheel.Shown.Subscribe(isShown => Root.Active = isShown));
        modelBindings.Add(wheel.CenterState.Subscribe(state => Center.SwitchState(state)));
        modelBindings.Add(wheel.OnTauntSelected.Subscribe(TauntSelector.SendValue));
        modelBindings.Add(wheel.OnEmojiSelected.Subscribe(EmojiSelector.SendValue));
    }

    protected override void BindAxis(CompositeDisposable bindings) =>
        bindings.Add(
            _input
                .ObserveAxisAction(Model.WheelNavigationKeyCommand.ToString())
                .Where(stick => Root.Active && stick.Axis.LengthSquared() > DeathZone * DeathZone)
                .Subscribe(stick => Model.SelectCell(stick.Axis))
        );
}
