namespace Pexa.Meta.PresentationModels;

public interface ILeaveFeedbackService
{
    /// <summary>Opens the feedback page in the player's language, or in English.</summary>
    void RequestFeedback();
}

public sealed class LeaveFeedbackService(ILocalizationProvider localization, IMediator mediator, IToastPublisher toasts)
    : ILeaveFeedbackService
{
    public const ExtSystemLanguage FallbackLanguage = ExtSystemLanguage.English;

    public void RequestFeedback() =>
        toasts.OpenInBrowser(
            mediator.Dispatch(
                new LeaveFeedbackQuery.GetURL(localization.Language.ToString(), FallbackLanguage.ToString())
            )
        );
}

public interface IFeedbackPresentationModel
{
    void RequestFeedback();
}

/// <summary>The model of the lobby's feedback button.</summary>
public sealed class FeedbackPresentationModel(ILeaveFeedbackService service) : IFeedbackPresentationModel
{
    public void RequestFeedback() => service.RequestFeedback();
}
