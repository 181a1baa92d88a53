namespace Pexa.Meta.PresentationModels;

public enum ToastNotificationType
{
    Default,
    LoginInfo,
}

/// <summary>A short message that appears over the menus for a moment and blocks no input.</summary>
public interface IToastModel
{
    ILabelModel LabelModel { get; }
    ToastNotificationType ToastType { get; }
}

/// <summary>
/// A class, not a record, because the view distinguishes toasts by reference: a new toast may have the text of the last
/// one.
/// </summary>
public sealed class ToastModel(ILabelModel labelModel, ToastNotificationType toastType = ToastNotificationType.Default)
    : IToastModel
{
    public ILabelModel LabelModel => labelModel;
    public ToastNotificationType ToastType => toastType;
}

public static class ToastExtensions
{
    /// <summary>Opens an address in the player's browser, and says so if there is none.</summary>
    public static void OpenInBrowser(this IToastPublisher toasts, string address, ProgramStarter? start = null)
    {
        if (!WebAddress.Open(address, start))
            toasts.Publish(new ToastModel(LabelModel.Alias("web_page_no_browser")));
    }
}
