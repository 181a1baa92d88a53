/*
 * Converts objects to JSON text and back, and leaves the file access to FilesUtil. Callers get no
 * exception: a failed save returns like a successful one, and a failed read looks like an empty
 * file.
 */
using Engine.Hosting;
using Kestro.Libs.IO;
using Newtonsoft.Json;

namespace Pexa.Platform;

/// <summary>Reads and writes JSON files outside the archive. Errors are logged.</summary>
public static class FilesUtilJson
{
    public static void SaveJSON(
        string path,
        object value,
        Formatting formatting = Formatting.Indented,
        bool print = false
    )
    {
        try
        {
            // Serialized before the file is touched, so an object that can't be converted leaves
            // the old file as it was.
            var text = JsonConvert.SerializeObject(value, formatting);
            FilesUtil.WriteFileText(path, text);
            if (print)
                Log.Info(text);
        }
        catch (Exception error)
        {
            Log.Error($"Error SaveJSON config [{error.Message}]");
        }
    }

    public static T? ReadFileJson<T>(string path)
    {
        try
        {
            return FilesUtil.ReadFileText(path) is { Length: > 0 } text
                ? JsonConvert.DeserializeObject<T>(text)
                : default;
        }
        catch (Exception error)
        {
            Log.Error($"Error ReadFileJson [{path} {error.Message}]");
            return default;
        }
    }
}
