/*
 * Checks that JsonUtils finds values by name and falls back to a default, and that FilesUtilJson
 * saves lists and reads them back.
 */
using System.Numerics;
using Engine.Hosting;
using Kestro.Json;
using Newtonsoft.Json.Linq;
using Pexa.Platform;

namespace Kestro.Tests;

public sealed class JsonTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void What_is_missing_takes_its_default()
    {
        var data = JToken.Parse(
            """[{ "inner": { "deep": 1 } }, { "at": { "Y": "2" }, "day": "monday", "list": [1, "2"] }]"""
        );
        // The lookup goes through the objects of the array but not into nested ones, so "deep"
        // counts as missing.
        Assert.Equal(0.5, JsonUtils.GetDouble(data, "deep", 0.5));
        // X is absent and keeps 7 from the default (7, 7), while Y is read from the string "2".
        Assert.Equal(new Vector2(7, 2), JsonUtils.GetVector2(data, "at", new(7)));
        Assert.Equal(new Vector3(0, 2, 0), JsonUtils.GetVector3(data, "at"));
        Assert.Equal(DayOfWeek.Monday, JsonUtils.GetEnum(data, "day", DayOfWeek.Friday));
        Assert.Equal(DayOfWeek.Friday, JsonUtils.GetEnum(data, "none", DayOfWeek.Friday));
        Assert.Equal([1, 2], JsonUtils.GetNode(data, "list")!.AsList<int>());

        var position = Vector3.One;
        // Only the parts found are overwritten: Y becomes 2, and X and Z stay 1.
        JsonUtils.ParseVector3(data, "at", ref position);
        Assert.Equal(new Vector3(1, 2, 1), position);
    }

    [Fact]
    public void A_file_reads_back_and_a_bad_one_is_logged()
    {
        var path = _box.PathOf("folder/numbers.json");
        Assert.Null(FilesUtilJson.ReadFileJson<int[]>(path));
        FilesUtilJson.SaveJSON(path, new List<int> { 1, 2 });
        Assert.Equal([1, 2], FilesUtilJson.ReadFileJson<int[]>(path)!);

        File.WriteAllText(path, "[1, oops");
        Assert.Null(FilesUtilJson.ReadFileJson<int[]>(path));
        // Just one error, so the missing file read earlier gave null without logging.
        Assert.Contains(path, Assert.Single(_box.Logged(LogLevel.Error)));
    }
}
