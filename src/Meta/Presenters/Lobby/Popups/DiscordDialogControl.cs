/*
 * Forwards clicks on Visit to DialogModel.OpenDiscord, which does the actual work; nothing in this
 * class closes the dialog afterwards.
 */
namespace Pexa.Meta.Presenters.Lobby;

/// <summary>Invites the player to the community.</summary>
public sealed class DiscordDialogControl : StaticDialogControl<DiscordDialogData>
{
    public Button Visit { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(Visit.Clicked.Subscribe(_ => DialogModel.OpenDiscord()));
    }
}
