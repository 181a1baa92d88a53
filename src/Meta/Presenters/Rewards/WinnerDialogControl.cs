/*
 * Fills the dialog from its model, and holds the celebration back until the model signals that the
 * dialog is on screen. OnModelUpdate binds the names and lists, subscribes to that signal and then
 * calls AppearOnScreen. Celebrate goes back to the model to choose between fanfare and applause.
 */
using Pexa.Meta.Presenters.Hud;

namespace Pexa.Meta.Presenters.Rewards;

/// <summary>Names the winners, over the scene in which they celebrate.</summary>
public sealed class WinnerDialogControl : StaticDialogControl<WinnerDialogData>
{
    IMetaAudioPlayer _audio = null!;

    public PexaTextWrapper Headline { get; set; } = null!;
    public TeamNameLabelControl TeamName { get; set; } = null!;
    public CommonCollectionControl Winners { get; set; } = null!;
    public CommonCollectionControl Participants { get; set; } = null!;
    public SceneObject Separator { get; set; } = null!;
    public ParticleGraphic Confetti { get; set; } = null!;
    public Hash128[] WinSounds { get; set; } = [];

    /// <summary>These sound too: one for a player who has won, and one for the others.</summary>
    public SceneObject Fanfare { get; set; } = null!;
    public SceneObject Applause { get; set; } = null!;

    public void SetDependency(IMetaAudioPlayer audio) => _audio = audio;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var participants = DialogModel.Participants;
        TeamName.SetBindingAndSetActive(DialogModel.TeamName);
        Headline.SetAlias(DialogModel.WinnerTitleAlias);
        Winners.SetBinding(DialogModel.Winners);
        Participants.SetBindingAndSetActive(participants);
        Separator.Active = participants != null;

        // Subscribed before AppearOnScreen is called, so that a signal raised during that call
        // isn't missed. Take(1) keeps the confetti and sounds from repeating within one binding.
        modelBindings.Add(DialogModel.OnAppearOnScreen.Take(1).Subscribe(_ => Celebrate()));
        DialogModel.AppearOnScreen();
    }

    void Celebrate()
    {
        Confetti.Play();
        foreach (var sound in WinSounds)
            _audio.PlayOneShotSound(sound);
        // Both are assigned, so exactly one is active and nothing remains from an earlier result.
        Fanfare.Active = DialogModel.HasLocalPlayerWon;
        Applause.Active = !DialogModel.HasLocalPlayerWon;
    }
}
