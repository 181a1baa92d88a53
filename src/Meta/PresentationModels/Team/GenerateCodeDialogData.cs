using Pexa.Meta.Models.Team;
using Pexa.Meta.Platform.Sharing;

namespace Pexa.Meta.PresentationModels;

/// <summary>A dialog that generates a short code, then shows it so that the player can pass it on.</summary>
public abstract class GenerateCodeDialogData(IShare share, DialogsQueuePriority priority)
    : DialogData(priority, backgroundClose: true)
{
    public enum IconType
    {
        Share,
        Copy,
    }

    public override DialogType DialogType => DialogType.GenerateCodePopup;
    public abstract IconType Icon { get; }
    public abstract ILabelModel Title { get; }
    public virtual ILabelModel LabelProcess => LabelModel.Alias("loading");
    public abstract ILabelModel LabelComplete { get; }

    /// <summary>Generates the code and fires once with it. It never fires if that fails.</summary>
    public abstract IObservable<string> Generate();

    public virtual void Accept() { }

    public virtual void Cancel() { }

    public void ShareCode(string code) => share.ShareText(code);
}

/// <summary>Creates a team and shows the code with which friends join it. Cancelling disbands the team.</summary>
public sealed class GenerateTeamCodeDialogData(IShare share, IMediator mediator, ITeamModel teamModel)
    : GenerateCodeDialogData(share, DialogsQueuePriority.Default)
{
    IObservable<Unit>? _creation;

    public override IconType Icon => IconType.Share;
    public override ILabelModel Title => LabelModel.Alias("code_popup_title");
    public override ILabelModel LabelComplete => LabelModel.Alias("code_popup_ready");

    /// <summary>
    /// Creates the team on the first call only. The dialog calls this again when it reopens after a more important one.
    /// </summary>
    public override IObservable<string> Generate()
    {
        _creation ??= mediator.Dispatch(new TeamCommand.CreateTeamCommand()).Replay().AutoConnect();
        return _creation.Select(_ => teamModel.Team.Value?.TeamId ?? "");
    }

    /// <summary>Leaves the team, as soon as it has been created.</summary>
    public override void Cancel() =>
        _creation
            ?.Where(_ => teamModel.HasTeam())
            .SelectMany(_ => mediator.Dispatch(new TeamCommand.LeaveCommand()))
            .Subscribe();
}
