Console.WriteLine("Tilewake");
