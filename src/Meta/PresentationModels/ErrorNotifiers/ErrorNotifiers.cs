using System.Globalization;
using Kestro.Networking;
using Pexa.Meta.Network;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the message with the given alias.</summary>
public sealed class SimpleErrorNotifier(IDialogDataQueue dialogsQueue)
    : BaseErrorNotifier(dialogsQueue),
        IErrorNotifier<string>
{
    public IObservable<Unit> CreateNotify(string error) =>
        Notify("title_error", LabelModel.Alias(error), showLeaveButton: false);
}

/// <param name="Aliases">Aliases of the texts for errors, by the errors' names.</param>
/// <param name="DefaultAliasWithException">Alias of the text for all other
/// errors. Its argument is the error's name.</param>
public sealed record ErrorAliasesConfig(Dictionary<string, string> Aliases, string DefaultAliasWithException);

/// <summary>Shows the message for an error code from the server.</summary>
public sealed class DialogNetworkErrorNotifier(
    IDialogDataQueue dialogsQueue,
    IErrorConverter errorConverter,
    ErrorAliasesConfig config
) : BaseErrorNotifier(dialogsQueue), IErrorNotifier<int>
{
    const string TitleError = "title_network_error";

    public IObservable<Unit> CreateNotify(int error) =>
        Observable.Defer(() =>
            MessageFor(error) is { } message
                ? Notify(TitleError, message)
                : Notify("title_error", LabelModel.Alias("start_trouble_disk_full"))
        );

    public IObservable<Unit> CreateNotify(string alias) => Notify(TitleError, LabelModel.Alias(alias));

    /// <summary>Returns null for an unexpected error, or if no answer came, while the disk is full. The servers of this
    /// machine can't save either then, so that is the true reason.</summary>
    LabelModel? MessageFor(int code)
    {
        var name = errorConverter.ErrorCodeToString(code);
        var alias = config.Aliases.GetValueOrDefault(name);
        var isRefusal = alias != null && !Enum.IsDefined((ClientRequestError)code);
        if (!isRefusal && SaveSpace.IsMissing)
            return null;
        return alias != null
            ? LabelModel.Alias(alias, "")
            : LabelModel.Alias(
                config.DefaultAliasWithException,
                name.Length > 0 ? name : code.ToString(CultureInfo.InvariantCulture)
            );
    }
}

public sealed class BanErrorNotifier(IDialogDataQueue dialogsQueue, TimeFormatters timeFormatters)
    : BaseErrorNotifier(dialogsQueue),
        IErrorNotifier<quibDTO.BanEventData>
{
    const long Permanent = -1;

    public IObservable<Unit> CreateNotify(quibDTO.BanEventData error)
    {
        if (error.MillisLeft == Permanent)
            return Notify("ban_title", LabelModel.Alias("ban_popup_permanent_description", error.Reason));
        var left = timeFormatters.Default(TimeSpan.FromMilliseconds(error.MillisLeft));
        return Notify("ban_title", LabelModel.Alias("ban_popup_temporary_description", error.Reason, left));
    }
}
