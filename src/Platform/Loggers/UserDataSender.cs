using System.Reactive.Disposables;
using Engine.Hosting;
using Kestro.WebRequest;

namespace Pexa.Platform;

public interface IUserDataSender
{
    /// <summary>Packs the game's data and logs, and uploads them. It never throws.</summary>
    /// <param name="prefix">Start of the archive's name, which says who requested it.</param>
    /// <returns>An object that aborts the upload when disposed. Neither callback is called after that.</returns>
    IDisposable CollectAndSendUserData(
        string prefix,
        Action? onSuccessCallback = null,
        Action<string>? onFailCallback = null
    );
}

public sealed class UserDataSender(
    IUserDataCollector userDataCollector,
    IArchiveNameResolver archiveNameResolver,
    IUploadConfig uploadConfig,
    IKestroWebSend kestroWebSend
) : IUserDataSender
{
    public IDisposable CollectAndSendUserData(
        string prefix,
        Action? onSuccessCallback = null,
        Action<string>? onFailCallback = null
    )
    {
        try
        {
            var content = Convert.ToBase64String(userDataCollector.Collect());
            return Upload(archiveNameResolver.Resolve(prefix), content, onSuccessCallback, onFailCallback);
        }
        catch (Exception error)
        {
            Log.Error($"[UserDataSender] nothing is sent: {error.Message}");
            onFailCallback?.Invoke(error.Message);
            return Disposable.Empty;
        }
    }

    public IDisposable Upload(
        string filename,
        string base64Data,
        Action? onSuccessCallback,
        Action<string>? onFailCallback
    )
    {
        Log.Info($"[UserDataSender] upload start: {filename}");
        var form = new WebForm
        {
            { "filename", filename },
            { "content", base64Data },
            { "version", userDataCollector.BuildVersion },
        };

        // A request aborts an earlier one to the same address. The fragment makes the address unique, and isn't sent.
        var request = kestroWebSend.SendRequest(
            $"{uploadConfig.Url}#{System.Guid.NewGuid():N}",
            Succeed,
            Fail,
            timeout: uploadConfig.Timeout,
            form: form
        );
        return new UserDataSenderDisposable(request);

        void Succeed(KestroWebRequest sent)
        {
            Log.Info($"[UserDataSender] upload is successful ({filename})\n{sent.Text}");
            onSuccessCallback?.Invoke();
        }

        void Fail(KestroWebRequest sent)
        {
            Log.Error($"[UserDataSender] upload is failed ({filename}) {sent.WebRequest?.Result}: {sent.Error}");
            onFailCallback?.Invoke(sent.Error);
        }
    }

    sealed class UserDataSenderDisposable(KestroWebRequest request) : IDisposable
    {
        public void Dispose() => request.Abort();
    }
}
