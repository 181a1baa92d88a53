namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The settings during a match, which continues behind them. They offer only the controls, and a button to leave the
/// match.
/// </summary>
public sealed class CoreSettingsModuleModel : BaseSettingsModuleModel
{
    readonly ILeaveMatchPopupProvider _leaveMatchPopupProvider;
    readonly IDisposable _disposable;

    public CoreSettingsModuleModel(SettingsModuleServices services, ILeaveMatchPopupProvider leaveMatchPopupProvider)
        : base(services)
    {
        _leaveMatchPopupProvider = leaveMatchPopupProvider;
        _disposable = LeaveButton.OnClick.Subscribe(_ => Leave());
    }

    public override float BackgroundAlpha => 245f / 255;
    public IButtonModel LeaveButton { get; } = new ButtonModel(UiKeyCommand.Info, "settings_leave_match");

    public override string GetPreviewState(SettingSection section) => EMPTY_STATE;

    public void Leave() => _leaveMatchPopupProvider.ShowPopup(FightFinishReason.Leave);

    public override void Dispose()
    {
        base.Dispose();
        _disposable.Dispose();
    }
}
