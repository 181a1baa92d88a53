namespace Pexa.Meta.PresentationModels;

public interface ILeaveFeedbackService
{
    /// <summary>Opens the feedback page in the player's language, or in English.</summary>
    void RequestFeedback();
}

public sealed class LeaveFeedbackService(ILocalizationProvider localization, IMediator mediator) : ILeaveFeedbackService
{
    public const ExtSystemLanguage FallbackLanguage = ExtSystemLanguage.English;

    public void RequestFeedback() =>
        WebAddress.Open(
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
