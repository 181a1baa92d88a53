using Pexa.Meta.Models.Team;
using Pexa.Meta.Platform.Sharing;

namespace Pexa.Meta.PresentationModels;

/// <summary>Works a moment, then shows a short code to pass on.</summary>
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

    /// <summary>Gives the code once; after a failure, nothing.</summary>
    public abstract IObservable<string> Generate();

    public virtual void Accept() { }

    public virtual void Cancel() { }

    public void ShareCode(string code) => share.ShareText(code);
}

/// <summary>Makes a team and shows its code. Cancelling gives the team up.</summary>
public sealed class GenerateTeamCodeDialogData(IShare share, IMediator mediator, ITeamModel teamModel)
    : GenerateCodeDialogData(share, DialogsQueuePriority.Default)
{
    IObservable<Unit>? _creation;

    public override IconType Icon => IconType.Share;
    public override ILabelModel Title => LabelModel.Alias("code_popup_title");
    public override ILabelModel LabelComplete => LabelModel.Alias("code_popup_ready");

    /// <summary>The team is made once, though a dialog is drawn again when a more important one has gone.</summary>
    public override IObservable<string> Generate()
    {
        _creation ??= mediator.Dispatch(new TeamCommand.CreateTeamCommand()).Replay().AutoConnect();
        return _creation.Select(_ => teamModel.Team.Value?.TeamId ?? "");
    }

    /// <summary>Where the team is still being made, as soon as it is there.</summary>
    public override void Cancel() =>
        _creation
            ?.Where(_ => teamModel.HasTeam())
            .SelectMany(_ => mediator.Dispatch(new TeamCommand.LeaveCommand()))
            .Subscribe();
}
