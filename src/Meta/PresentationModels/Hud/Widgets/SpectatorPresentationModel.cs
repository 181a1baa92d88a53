using Pexa.Client.UI;
using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

public sealed class SpectatorPresentationModel(
    IGameFlowEventReceiver flow,
    IGameScoreUIEventReceiver score,
    IInputDeviceDetector devices,
    IUIClickEventReceiver clicks
)
{
    const string MOBILE = "Touch";
    const string PC = "Key";

    readonly ReactiveEvent<Unit> _onClickLeave = new();

    public IObservable<Unit> OnClickLeave => _onClickLeave;
    public IObservable<string> State =>
        devices.CurrentDeviceType.Select(device => device == InputDeviceType.Touch ? MOBILE : PC);

    /// <summary>Name of the player whom the camera follows. It stays while that player's hero is made anew.</summary>
    public IObservable<ILabelModel> WatchedPlayer =>
        score
            .Scores()
            .AsSignal()
            .NowAndOnEach(() => score.GameScore.WatchedName)
            .Where(name => name != default)
            .DistinctUntilChanged()
            .Select(name => LabelModel.Literal(name.Text));

    /// <summary>Null for a player who has qualified, and only waits for the others.</summary>
    public IButtonModel? LeaveButton
    {
        get
        {
            if (!flow.GameFlowModel.ResultModel.IsPlayerDropped)
                return null;
            var button = new ButtonModel(UiKeyCommand.LeaveMatch);
            button.OnClick.Subscribe(_onClickLeave.Raise);
            return button;
        }
    }

    public void OnClickSwitchButton() => clicks.PressSwitchSpectator();
}
