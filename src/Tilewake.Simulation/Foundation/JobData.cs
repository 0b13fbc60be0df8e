namespace Tilewake.Foundation;

/// <summary>The input of parallel work, and the list of its results. Not in use.</summary>
public readonly struct JobData<TData, TResult>(List<TData> datas)
{
    readonly List<TResult> results = [];

    public TData Get(int index) => datas[index];

    /// <summary>Several threads may call it at once.</summary>
    public void Put(TResult result)
    {
        lock (results) results.Add(result);
    }

    public List<TResult> GetResult() => results;
}
