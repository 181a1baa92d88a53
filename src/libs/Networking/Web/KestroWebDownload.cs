/*
 * Downloads into a partial file and moves it to the target once its length is verified. Prepare
 * decides between resuming and starting anew, and opens the handler that writes the data. Finish
 * then checks the outcome and calls Move or Fail, which report through SendSuccessful or
 * SendError. A second small file holds the address, which ties the partial data to its source
 * across attempts.
 */
using Kestro.Libs.IO;
using Kestro.Threading;
using static Kestro.WebRequest.KestroWebHandler;

namespace Kestro.WebRequest;

/// <summary>Request that saves its answer to a file. Received data is stored next to the target, so that an interrupted
/// download can be resumed. The target is only replaced when the download is complete.</summary>
public sealed class KestroWebDownload : KestroWebRequest
{
    public const string QUORL_DOWNLOAD_FILE_SUFFIX = "_download.quorl",
        QUORL_META_SUFFIX = "_meta";

    readonly string _savePath;
    readonly bool _isMultiThread;
    readonly KestroWebHandlerDownloadSettings? _settings;

    public KestroWebDownload(
        string savePath,
        KestroWebRequestSettings request,
        IApplicationEventsHolder applicationEventsHolder,
        bool isMultiThread,
        KestroWebHandlerDownloadSettings? settings
    )
        : base(request, applicationEventsHolder)
    {
        _savePath = savePath;
        _isMultiThread = isMultiThread;
        _settings = settings;
        // A target named pack.zip gets the partial file pack_download.quorl.
        var name = Path.GetFileNameWithoutExtension(savePath) + QUORL_DOWNLOAD_FILE_SUFFIX;
        SaveDownloadPath = FilesUtil.CombineToPath(Path.GetDirectoryName(savePath) ?? "", name, true);
    }

    public string SaveDownloadPath { get; }

    /// <summary>File that contains the address of the partial download.</summary>
    public string SaveDownloadPathMeta => SaveDownloadPath + QUORL_META_SUFFIX;

    protected override WebTransfer GetEngineWebRequest(string url) => // the random parameter prevents cached answers
        new(
            HttpMethod.Get,
            url.AddUrlParameter("rand", DateTimeUtils.GetLocalUtcMS().ToString(CultureInfo.InvariantCulture))
        );

    protected override KestroWebHandler GetDownloadHandler() =>
        _isMultiThread
            ? new KestroWebHandlerMultiThreadDownload(this, SaveDownloadPath, _settings)
            : new KestroWebHandlerSingleThreadDownload(this, SaveDownloadPath, _settings);

    protected override bool Prepare(string url, WebTransfer transfer)
    {
        try
        {
            // The stored address must match, otherwise bytes of two different files would be
            // joined.
            var isResumed =
                FilesUtil.IsFileExists(SaveDownloadPath)
                && FilesUtil.ReadFileLines(SaveDownloadPathMeta)?.FirstOrDefault() == url;
            // Build must run before Position is read for the Range header below.
            if (!((KestroWebHandlerDownload)WebHandler!).Build(isResumed))
            {
                SendError(true, ErrorTypes.FILE_LOCKED);
                return false;
            }
            // Written after the comparison above, which would otherwise match every time, and
            // before data arrives, so that an interrupted download can be recognised.
            FilesUtil.WriteFileText(SaveDownloadPathMeta, url);
            // A Position of 5000 requests "bytes=5000-", the rest from that offset.
            if (isResumed)
                transfer.SetRequestHeader("Range", $"bytes={WebHandler.Position}-");
            return true;
        }
        catch (Exception error)
        {
            var isDiskFull = error.IsDiskFull();
            SendError(!isDiskFull, isDiskFull ? ErrorTypes.FREE_DISK_ERROR : ErrorTypes.UNKNOWN_ERROR);
            return false;
        }
    }

    protected override void Finish()
    {
        // Even a successful answer must pass the file check before the target is touched.
        var error = IsSuccessful ? GetErrorFile() : GetWebError();
        if (error == ErrorTypes.NONE)
            Move();
        else
            Fail(error);
    }

    /// <summary>
    /// The first match wins: a connection error without a response code is a timeout, whatever the
    /// later tests would say. The handler's own error is used only if the status is successful and
    /// the request didn't hang.
    /// </summary>
    ErrorTypes GetWebError() =>
        WebRequest is { Result: WebResult.ConnectionError, ResponseCode: 0 } ? ErrorTypes.TIME_OUT_ERROR
        : !IsResponseCodeSuccessful ? ErrorTypes.STATUS_CODE_ERROR
        : IsHunged ? ErrorTypes.HANG_UP
        : WebHandler is { IsErrorVolatile: true } handler ? handler.ErrorCodeVolatile
        : ErrorTypes.UNKNOWN_ERROR;

    ErrorTypes GetErrorFile()
    {
        if (!FilesUtil.IsFileExists(SaveDownloadPath))
            return ErrorTypes.FILE_NOT_FOUND;
        if (FilesUtil.IsFileLocked(SaveDownloadPath))
            return ErrorTypes.FILE_LOCKED;
        var length = new FileInfo(SaveDownloadPath).Length;
        // A resumed answer announces just the remaining length. If 3000 bytes follow an offset of
        // 5000, the file must have 8000. A negative range value counts as 0.
        var expected = GetHeaderContentLength() + Math.Max(GetHeaderContentRange(), 0);
        if (length == expected)
            return ErrorTypes.NONE;
        Log.Error(
            $"Detected file length error. File: {SaveDownloadPath}; file length: {length}, content length: {expected}"
        );
        return ErrorTypes.FILE_LENGTH_ERROR;
    }

    /// <summary>Reports an error. The partial download is kept if the next attempt can resume it.</summary>
    void Fail(ErrorTypes error)
    {
        // After a timeout or hang-up the stored beginning is still usable. Other errors, or an
        // empty file, make the next attempt start from zero.
        var canResume =
            error is ErrorTypes.TIME_OUT_ERROR or ErrorTypes.HANG_UP
            && new FileInfo(SaveDownloadPath) is { Exists: true, Length: > 0 };
        if (!canResume)
        {
            FilesUtil.DeleteFile(SaveDownloadPath);
            FilesUtil.DeleteFile(SaveDownloadPathMeta);
        }
        // Depends on the order of ErrorTypes: TIME_OUT_ERROR and FREE_DISK_ERROR pass false,
        // STATUS_CODE_ERROR and later values pass true.
        SendError(error > ErrorTypes.FREE_DISK_ERROR, error);
    }

    void Move()
    {
        // Shared by both lambdas: the move sets it and the follow-up step reads it. A failed move
        // goes to Fail, which deletes the partial file, as this error can't be resumed.
        var isMoved = false;
        KestroThreadingUtil.ExecuteSequence(
            _isMultiThread && !ApplicationUtils.IsCompilation,
            () => isMoved = FilesUtil.TryMoveFile(SaveDownloadPath, _savePath),
            _ =>
            {
                if (isMoved)
                    SendSuccessful();
                else
                    Fail(ErrorTypes.FILE_MOVING_ERROR);
            },
            "OnFileMoveDone"
        );
    }
}
