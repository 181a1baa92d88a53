/*
 * Hands the parts of one loading model to child controls when it is bound. Only the progress text
 * follows a stream; the rest is read once per binding.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>The plain loading screen. It shows dots instead of the bar if its progress is unknown.</summary>
public sealed class PreloaderControl : BaseControl<IBasicPreloaderPresentationModel>
{
    public UserInfoControl UserInfo { get; set; } = null!;
    public ProgressBarControl ProgressBar { get; set; } = null!;
    public LabelControl Status { get; set; } = null!;
    public PexaTextWrapper ProgressText { get; set; } = null!;
    public SceneObject Spinner { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        UserInfo.SetBinding(Model.UserInfo);
        ProgressBar.SetBindingAndSetActive(Model.ProgressBarPresentationModel);
        // The missing bar model is what turns the spinner on, so a bar and a spinner never both
        // have work to do.
        Spinner.Active = Model.ProgressBarPresentationModel == null;
        Status.SetBindingAndSetActive(Model.LabelModel);
        modelBindings.Add(Model.ProgressLabel.Subscribe(text => ProgressText.Text = text));
    }
}
